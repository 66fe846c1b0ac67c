import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const plans = { title: 'Plan Progress', page: () => import('./screens/plan-progress.view') };
const sidebar = { reportHeading: 'Production', icon: 'gauge' } as const;

export const routes = [
  mount(BRANCH, { 'monitor.plans': { ...plans, sidebar } }),
  mount(CUSTOMER, { 'monitor.plans': { ...plans, sidebar } }),
];
