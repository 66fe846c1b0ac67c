import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const history = (sidebar: SidebarEntry): Attachment => ({
  title: 'Job History',
  page: () => import('./screens/job-history.view'),
  sidebar: { icon: 'history', ...sidebar },
});

const PROJECTS = [BRANCH, CUSTOMER, DEVELOPER].map((perspective) => `${perspective}.projects.show`);

export const routes = [
  mount(BRANCH, {
    'monitor.plans.job-history': history({ reportHeading: 'Production' }),
  }),
  mount(CUSTOMER, { 'monitor.plans.job-history': history({ reportHeading: 'Production' }) }),
  mount(PROJECTS, { 'job-history': history({ group: 'Reports' }) }),
];
