import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const jobs = (sidebar?: SidebarEntry): Attachment => ({
  title: 'Job Summary',
  page: () => import('./screens/job-summary.view'),
  sidebar: { reportHeading: 'Production', icon: 'job-production-plan', ...sidebar },
});

const materials = (title: string, sidebar?: SidebarEntry): Attachment => ({
  title,
  page: () => import('./screens/material-summary.view'),
  sidebar: { reportHeading: 'Production', icon: 'material-transaction', ...sidebar },
});

const FOR_MEMBERS: SidebarEntry = { rights: ['isMemberOfBranch'] };

export const routes = [
  mount('monitor.admin', {
    'job-summary': jobs(),
    'material-transactions': materials('Material Transactions'),
  }),
  mount(BRANCH, {
    'monitor.plans.job-summary': jobs(FOR_MEMBERS),
    'monitor.plans.material-summary': materials('Material Summary', FOR_MEMBERS),
  }),
  mount(CUSTOMER, { 'monitor.plans.job-summary': jobs() }),
];
