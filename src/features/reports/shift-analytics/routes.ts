import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const shifts = (sidebar?: SidebarEntry): Attachment => ({
  title: 'Shift Analytics',
  page: () => import('./screens/shift-analytics.view'),
  sidebar: { reportHeading: 'Trucking', icon: 'analytics', ...sidebar },
});

export const routes = [
  mount('monitor.admin', { shifts: shifts() }),
  mount(BRANCH, { 'monitor.shifts': shifts({ rights: ['isMemberOfBranch'] }) }),
  mount([CUSTOMER, TRUCKER], { 'monitor.shifts': shifts() }),
];
