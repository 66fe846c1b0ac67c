import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const page = () => import('./screens/invoice-list.view');
const SEARCH = { title: 'Search', page: () => import('./screens/search-invoices.view') };

export const routes = [
  mount(BRANCH, {
    invoices: {
      title: 'Invoices',
      page: () => import('./screens/branch-invoices.view'),
      sidebar: { icon: 'invoice' },
    },
    'invoices.customers': page,
    'invoices.customers.search': SEARCH,
    'invoices.truckers': { title: 'Trucker Invoices', page },
  }),
  mount(CUSTOMER, {
    invoices: { title: 'Invoices', page, sidebar: { icon: 'invoice' } },
    'invoices.truckers': { title: 'Direct Invoices', page },
  }),
  mount(TRUCKER, {
    invoices: {
      title: 'Invoices',
      page,
      sidebar: { icon: 'invoice', rights: ['isManagerOfTrucker'] },
    },
  }),
  mount([BRANCH, CUSTOMER], { 'invoices.truckers.search': SEARCH }),
  mount([BRANCH, CUSTOMER, TRUCKER], { 'invoices.search': SEARCH }),
];
