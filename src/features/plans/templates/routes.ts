import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = [
  mount(CUSTOMER, {
    'job-production-plans.templates': {
      title: 'Plan Templates',
      page: () => import('./screens/templates.view'),
      sidebar: { beside: 'Plans', icon: 'layers' },
    },
  }),
  mount(BRANCH, {
    'job-production-plans.templates': {
      title: 'Plan Templates',
      page: () => import('./screens/templates.view'),
      sidebar: { beside: 'Plans', icon: 'layers' },
    },
  }),
];
