import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const UTILIZATION: Attachment = {
  title: 'Utilization',
  page: () => import('./screens/utilization.view'),
  sidebar: { reportHeading: 'Trucking', icon: 'analytics' },
};

export const routes = [
  mount('monitor.admin', { 'vaticor-utilization': UTILIZATION }),
  mount(BRANCH, { 'monitor.vaticor-utilization': UTILIZATION }),
];
