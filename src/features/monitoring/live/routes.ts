import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = [
  mount([BRANCH, CUSTOMER], {
    'monitor.job-production-plan-monitoring': {
      title: 'Plan Monitoring',
      page: () => import('./screens/plan-monitoring.view'),
      sidebar: { reportHeading: 'Production', icon: 'analytics' },
    },
  }),
  mount(CUSTOMER, {
    'job-production-plans.show.monitoring': () => import('./screens/monitoring-of-plan.route'),
  }),
];
