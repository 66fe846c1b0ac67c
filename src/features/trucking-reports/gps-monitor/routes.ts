import { mount } from '@core/router/tree/mount';

export const routes = mount('monitor.admin', {
  'gps-monitor': {
    title: 'GPS Monitor',
    page: () => import('./screens/gps-monitor.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'location-arrow' },
  },
});
