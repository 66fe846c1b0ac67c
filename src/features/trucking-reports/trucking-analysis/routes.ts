import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'monitor.trucking-analysis': {
    title: 'Trucking Analysis',
    page: () => import('./screens/trucking-analysis.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'analytics' },
  },
});
