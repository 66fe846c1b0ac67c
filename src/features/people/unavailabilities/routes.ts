import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const title = 'Time Off';
const SIDEBAR = {
  beside: 'Users',
  icon: 'calendar',
  altTitles: ['Unavailabilities', 'Out of Service'],
} as const;

export const routes = [
  mount(BRANCH, {
    unavailabilities: {
      title,
      sidebar: SIDEBAR,
      page: () => import('./screens/branch-unavailabilities.view'),
    },
  }),
  mount(CUSTOMER, {
    unavailabilities: {
      title,
      sidebar: { ...SIDEBAR, rights: ['isManagerOfCustomer'] },
      page: () => import('./screens/crew-unavailabilities.view'),
    },
  }),
  mount(TRUCKER, {
    unavailabilities: {
      title,
      sidebar: { ...SIDEBAR, rights: ['isManagerOfTrucker'] },
      page: () => import('./screens/fleet-unavailabilities.view'),
    },
  }),
];
