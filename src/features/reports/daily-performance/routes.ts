import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const page = { title: 'Daily Performance', page: () => import('./screens/daily-performance.view') };
const sidebar = { reportHeading: 'Production', icon: 'target' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.plans.by-date': { ...page, sidebar },
  }),
  mount(CUSTOMER, { 'monitor.plans.by-date': { ...page, sidebar } }),
];
