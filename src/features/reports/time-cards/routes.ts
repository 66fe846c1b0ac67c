import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount('monitor.admin', {
    'time-cards': {
      title: 'Time Cards',
      page: () => import('./screens/branch-time-cards.view'),
      sidebar: { reportHeading: 'Time', icon: 'time-card' },
    },
  }),
  mount([BRANCH, CUSTOMER, TRUCKER], {
    'monitor.time-cards': {
      title: 'Time Card Overview',
      page: () => import('./screens/time-card-overview.view'),
      sidebar: { reportHeading: 'Time', icon: 'time-card' },
    },
  }),
];
