import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.driver-utilization': {
    title: 'Driver Utilization',
    page: () => import('./screens/driver-utilization.view'),
    fallbackRoute: BRANCH,
    sidebar: { reportHeading: 'Trucking', icon: 'driver', rights: ['isUserBranchManager'] },
  },
});
