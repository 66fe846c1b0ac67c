import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const JOBS: Attachment = {
  title: 'Job Summary',
  page: () => import('./screens/job-summary.view'),
  sidebar: { reportHeading: 'Production', icon: 'job-production-plan' },
};

const materials = (title: string): Attachment => ({
  title,
  page: () => import('./screens/material-summary.view'),
  sidebar: { reportHeading: 'Production', icon: 'material-transaction' },
});

export const routes = [
  mount('monitor.admin', {
    'job-summary': JOBS,
    'material-transactions': materials('Material Summary'),
  }),
  mount([BRANCH, CUSTOMER], { 'monitor.plans.job-summary': JOBS }),
  mount(BRANCH, { 'monitor.plans.material-summary': materials('Material Summary') }),
];
