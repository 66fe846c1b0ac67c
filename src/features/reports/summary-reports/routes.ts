import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const JOBS: Attachment = {
  title: 'Job Summary',
  page: () => import('./screens/job-summary.view'),
  sidebar: { reportHeading: 'Production', icon: 'job-production-plan' },
};

const MATERIALS: Attachment = {
  title: 'Material Summary',
  page: () => import('./screens/material-summary.view'),
  sidebar: {
    reportHeading: 'Production',
    icon: 'material-transaction',
    altTitles: ['Material Transactions'],
  },
};

export const routes = [
  mount('monitor.admin', {
    'job-summary': JOBS,
    'material-transactions': MATERIALS,
  }),
  mount([BRANCH, CUSTOMER], { 'monitor.plans.job-summary': JOBS }),
  mount(BRANCH, { 'monitor.plans.material-summary': MATERIALS }),
];
