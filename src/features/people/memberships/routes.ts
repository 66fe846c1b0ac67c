import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import type { Right } from '@session/rights/rights';

const entryFor = (rights?: readonly Right[]): SidebarEntry => ({
  group: 'Directory',
  icon: 'users',
  altTitles: ['members', 'people'],
  rights,
});

/** Every kind of organization has the same screens; only their title and their sidebar entry differ. */
function membershipRoutes(title: string, sidebar?: SidebarEntry): Record<string, Attachment> {
  return {
    memberships: {
      title,
      layout: () => import('./screens/membership-area.route'),
      page: () => import('./screens/memberships.view'),
      sidebar,
    },
    'memberships.new': { title: 'New', page: () => import('./screens/new-membership.view') },
    'memberships.show': {
      layout: () => import('./screens/membership.route'),
      page: () => import('./screens/membership.view'),
    },
    'memberships.show.edit': { title: 'Edit', page: () => import('./screens/edit-membership.view') },
    'memberships.show.edit.destroy': {
      title: 'Delete',
      page: () => import('./screens/delete-membership.view'),
    },
  };
}

export const routes = [
  mount(BRANCH, membershipRoutes('Users', entryFor(['isActuallyAdmin', 'isManagerMemberOfBranch']))),
  mount(CUSTOMER, membershipRoutes('Users', entryFor())),
  mount(TRUCKER, {
    ...membershipRoutes('Users', entryFor(['isManagerOfTrucker'])),
    'memberships.show.time-off': { title: 'Time Off', page: () => import('./screens/time-off.view') },
  }),
  mount(DEVELOPER, membershipRoutes('Memberships', entryFor())),

  // Its entry is declared with the supplier's other pages.
  mount(MATERIAL_SUPPLIER, membershipRoutes('Memberships')),
];
