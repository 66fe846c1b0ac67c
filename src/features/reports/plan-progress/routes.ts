import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const plans = { title: 'Performance', page: () => import('./screens/plan-progress.view') };
const sidebar = { title: 'Plan Progress', reportHeading: 'Production', icon: 'gauge' } as const;

export const routes = [
  mount(BRANCH, { 'monitor.plans': { ...plans, sidebar } }),
  mount(CUSTOMER, { 'monitor.plans': { ...plans, sidebar } }),
];
