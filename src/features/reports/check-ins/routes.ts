import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const title = 'Check-Ins';
const sidebar = { reportHeading: 'Time', icon: 'clipboard-check' } as const;

export const routes = [
  mount('monitor.admin', {
    'check-ins': { title, sidebar, page: () => import('./screens/admin-check-ins.view') },
  }),
  mount(BRANCH, {
    'monitor.check-ins': {
      title,
      page: () => import('./screens/branch-check-ins.view'),
      sidebar,
    },
  }),
  mount(CUSTOMER, {
    'monitor.check-ins': { title, sidebar, page: () => import('./screens/customer-check-ins.view') },
  }),
  mount(TRUCKER, {
    'monitor.check-ins': { title, sidebar, page: () => import('./screens/trucker-check-ins.view') },
  }),
];
