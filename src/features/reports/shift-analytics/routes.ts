import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const SHIFTS: Attachment = {
  title: 'Shift Analytics',
  page: () => import('./screens/shift-analytics.view'),
  sidebar: { reportHeading: 'Trucking', icon: 'analytics' },
};

export const routes = [
  mount('monitor.admin', { shifts: SHIFTS }),
  mount([BRANCH, CUSTOMER, TRUCKER], { 'monitor.shifts': SHIFTS }),
];
