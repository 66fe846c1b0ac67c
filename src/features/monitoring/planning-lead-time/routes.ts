import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER], {
  'monitor.planning-lead-time': {
    title: 'Planning Lead Time',
    page: () => import('./screens/planning-lead-time.view'),
    sidebar: { reportHeading: 'Production', icon: 'clock' },
  },
});
