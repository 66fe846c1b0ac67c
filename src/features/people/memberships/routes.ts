import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import type { Right } from '@session/rights/rights';

/** Every kind of organization has the same screens; only their title and who is shown the entry differ. */
function membershipRoutes(title: string, rights?: readonly Right[]): Record<string, Attachment> {
  return {
    memberships: {
      title,
      layout: () => import('./screens/membership-area.route'),
      page: () => import('./screens/memberships.view'),
      sidebar: { group: 'Directory', icon: 'users', altTitles: ['members', 'people'], rights },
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
  mount(BRANCH, membershipRoutes('Users', ['isActuallyAdmin', 'isManagerMemberOfBranch'])),
  mount(CUSTOMER, membershipRoutes('Users')),
  mount(TRUCKER, {
    ...membershipRoutes('Users', ['isManagerOfTrucker']),
    'memberships.show.time-off': { title: 'Time Off', page: () => import('./screens/time-off.view') },
  }),
  mount([DEVELOPER, MATERIAL_SUPPLIER], membershipRoutes('Memberships')),
];
