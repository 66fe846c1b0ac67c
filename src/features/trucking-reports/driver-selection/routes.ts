import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'monitor.driver-selection-report': {
    title: 'Driver Selection',
    page: () => import('./screens/driver-selection.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'user' },
  },
});
