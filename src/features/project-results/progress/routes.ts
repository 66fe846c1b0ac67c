import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = [
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.revenue-item-checksum': {
      title: 'Plan Revenue',
      page: () => import('./screens/plan-revenue.view'),
      sidebar: { group: 'Reports', icon: 'project-actuals' },
    },
    'projects.show.revenue-item-summary': {
      title: 'Revenue Item Summary',
      page: () => import('./screens/revenue-item-summary.view'),
      sidebar: { group: 'Reports', icon: 'project-estimates' },
    },
  }),
  mount(BRANCH, {
    'monitor.revenue-item-summary': {
      title: 'Revenue Item Summary',
      page: () => import('./screens/projects-summary.view'),
      sidebar: { reportHeading: 'Cost', icon: 'project-estimates' },
    },
  }),
];
