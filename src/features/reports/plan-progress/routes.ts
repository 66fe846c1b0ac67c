import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const plans = { title: 'Performance', page: () => import('./screens/plan-progress.view') };
const sidebar = {
  reportHeading: 'Production',
  icon: 'gauge',
  key: 'plan-progress',
  altTitles: ['Plan Progress'],
} as const;

export const routes = [
  mount(BRANCH, { 'monitor.plans': { ...plans, sidebar } }),
  mount(CUSTOMER, { 'monitor.plans': { ...plans, sidebar } }),
];
