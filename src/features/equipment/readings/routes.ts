import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'monitor.tractor-readings': {
    title: 'Tractor Readings',
    page: () => import('./screens/tractor-readings.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'gauge' },
  },
});
