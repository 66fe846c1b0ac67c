import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.truck-analysis-report': {
    title: 'Truck Analysis',
    page: () => import('./screens/truck-analysis.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'truck' },
  },
});
