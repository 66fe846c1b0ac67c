import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const title = 'Daily Cost Summary';
const sidebar = { title: 'Daily Cost', icon: 'dollar-sign' } as const;

export const routes = [
  mount(BRANCH, {
    'daily-cost-summary': {
      title,
      page: () => import('./screens/branch-daily-cost.view'),
      sidebar,
    },
  }),
  mount(CUSTOMER, {
    'daily-cost-summary': { title, sidebar, page: () => import('./screens/customer-daily-cost.view') },
  }),
];
