import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.lane-monitoring': {
    title: 'Lane Monitoring',
    page: () => import('./screens/lane-monitoring.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'route' },
  },
});
