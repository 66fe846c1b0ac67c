import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    customers: {
      page: () => import('./screens/customers.view'),
      sidebar: { icon: 'customer', isMain: true },
    },
    'customers.search': { title: 'Search', page: () => import('./screens/search-customers.view') },
    'customers.new': { title: 'New', page: () => import('./screens/new-customer.view') },
  }),

  mount('browse', {
    customers: {
      title: 'Customers',
      page: () => import('./screens/all-customers.view'),
      admits: ['isAdmin'],
      sidebar: { scope: 'admin', icon: 'customer' },
    },
    'customers.search': { title: 'Search', page: () => import('./screens/search-all-customers.view') },
  }),
];
