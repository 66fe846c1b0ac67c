import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    'monitor.driver-movement-report': {
      title: 'Driver Movement',
      page: () => import('./screens/branch-lanes.view'),
      sidebar: { reportHeading: 'Trucking', icon: 'route' },
    },
  }),

  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.driver-movement-segments-report': {
      title: 'Driver Movement',
      page: () => import('./screens/project-lanes.view'),
      sidebar: { group: 'Reports', icon: 'route' },
    },
  }),
];
