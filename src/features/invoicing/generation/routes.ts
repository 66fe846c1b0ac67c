import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], {
    'invoices.generation': { title: 'Invoice Generation', page: () => import('./screens/generations.view') },
    'invoices.generation.show': { title: 'Generation', page: () => import('./screens/generation.view') },
  }),

  // A trucker may read its invoices, but only the branch generates them.
  mount(TRUCKER, { 'invoices.generation': { admits: ['isMemberOfBranch'] } }),
];
