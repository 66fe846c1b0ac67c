import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const sidebar = { beside: 'Plans', icon: 'sliders', altTitles: ['Bulk change plans'] } as const;

export const routes = [
  mount(CUSTOMER, {
    'job-production-plans.dunra': {
      title: 'Dunra',
      page: () => import('./screens/customer-dunra.view'),
      sidebar,
    },
  }),
  mount(BRANCH, {
    'job-production-plans.dunra': {
      title: 'Dunra',
      page: () => import('./screens/branch-dunra.view'),
      sidebar,
    },
  }),
];
