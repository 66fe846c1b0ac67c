import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    lineups: {
      title: 'Lineups',
      page: () => import('./screens/branch-lineups.view'),
      sidebar: { icon: 'lineup' },
    },
    'lineups.new': { title: 'New', page: () => import('./screens/new-lineup.view') },
  }),
  mount(CUSTOMER, {
    lineups: {
      title: 'Lineups',
      page: () => import('./screens/customer-lineups.view'),
      sidebar: { icon: 'lineup', rights: ['isManagerOfCustomer'] },
    },
    'lineups.new': { title: 'New', page: () => import('./screens/new-lineup.view') },
  }),
];
