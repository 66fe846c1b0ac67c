import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, TRUCKER], {
  'invoices.generation': {
    title: 'Invoice Generation',
    layout: () => import('./screens/generation.route'),
    page: () => import('./screens/generations.view'),
  },
  'invoices.generation.show': { title: 'Generation', page: () => import('./screens/generation.view') },
});
