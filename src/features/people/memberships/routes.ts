import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import type { Right } from '@session/rights/rights';

const entryFor = (rights?: readonly Right[]): SidebarEntry => ({
  group: 'Directory',
  icon: 'users',
  altTitles: ['members', 'people'],
  rights,
});

interface Area {
  title: string;
  /** The rights that allow adding, editing and removing members. One of them is enough. */
  managers: readonly Right[];
  sidebar?: SidebarEntry;
}

/** Returns the membership screens. They are the same for every kind of organization. */
function membershipRoutes({ title, managers, sidebar }: Area): Record<string, Attachment> {
  return {
    memberships: {
      title,
      layout: () => import('./screens/membership-area.view'),
      page: () => import('./screens/memberships.view'),
      sidebar,
    },
    'memberships.new': {
      title: 'New',
      page: () => import('./screens/new-membership.view'),
      admits: managers,
    },
    'memberships.show': {
      layout: () => import('./screens/membership.route'),
      page: () => import('./screens/membership.view'),
    },
    'memberships.show.edit': {
      title: 'Edit',
      page: () => import('./screens/edit-membership.view'),
      admits: managers,
    },
    'memberships.show.edit.destroy': {
      title: 'Delete',
      page: () => import('./screens/delete-membership.view'),
    },
  };
}

/** Unlike `isUserBranchManager`, this also admits administrators who have turned their rights off. */
const BRANCH_MANAGERS: readonly Right[] = ['isActuallyAdmin', 'isManagerMemberOfBranch'];
const TRUCKER_MANAGERS: readonly Right[] = ['isManagerOfTrucker'];

export const routes = [
  mount(
    BRANCH,
    membershipRoutes({ title: 'Users', managers: BRANCH_MANAGERS, sidebar: entryFor(BRANCH_MANAGERS) }),
  ),
  mount(
    CUSTOMER,
    membershipRoutes({ title: 'Users', managers: ['isManagerOfCustomer'], sidebar: entryFor() }),
  ),
  mount(TRUCKER, {
    ...membershipRoutes({ title: 'Users', managers: TRUCKER_MANAGERS, sidebar: entryFor(TRUCKER_MANAGERS) }),
    'memberships.show.time-off': { title: 'Time Off', page: () => import('./screens/time-off.view') },
  }),
  mount(
    DEVELOPER,
    membershipRoutes({ title: 'Memberships', managers: ['isManagerOfDeveloper'], sidebar: entryFor() }),
  ),

  // The supplier's other pages declare the entry in the sidebar.
  mount(
    MATERIAL_SUPPLIER,
    membershipRoutes({ title: 'Memberships', managers: ['isManagerOfMaterialSupplier'] }),
  ),
];
