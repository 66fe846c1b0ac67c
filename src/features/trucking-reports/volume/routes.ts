import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const PAGES = {
  'trucking-volume': {
    title: 'Trucking Volume',
    page: () => import('./screens/trucking-volume.view'),
    sidebar: { reportHeading: 'Production', icon: 'ton' },
  },
  'truck-days-distribution': {
    title: 'Truck Days',
    page: () => import('./screens/truck-days-distribution.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'trucker' },
  },
  'trucker-volume': {
    title: 'Trucker Volume',
    page: () => import('./screens/trucker-volume.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'trucker' },
  },
} as const;

export const routes = [
  mount(BRANCH, {
    'monitor.trucking-volume': PAGES['trucking-volume'],
    'monitor.truck-days-distribution': PAGES['truck-days-distribution'],
    'monitor.trucker-volume': PAGES['trucker-volume'],
  }),
  mount(CUSTOMER, {
    'monitor.volume.trucking-volume': PAGES['trucking-volume'],
    'monitor.volume.truck-days-distribution': PAGES['truck-days-distribution'],
    'monitor.volume.trucker-volume': PAGES['trucker-volume'],
  }),
];
