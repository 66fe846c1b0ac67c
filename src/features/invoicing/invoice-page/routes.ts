import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const INVOICE = {
  layout: () => import('./screens/invoice.route'),
  page: () => import('./screens/invoice.view'),
};

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], { 'invoices.show': INVOICE }),
  mount([BRANCH, CUSTOMER], { 'invoices.truckers.show': INVOICE }),
  mount(BRANCH, { 'invoices.customers.show': INVOICE }),
  mount(TRUCKER, {
    'invoices.show.history': { title: 'History', page: () => import('./screens/invoice-history.view') },
  }),
];
