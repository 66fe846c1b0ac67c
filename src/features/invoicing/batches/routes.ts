import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const BATCHES = {
  title: 'Invoice Batches',
  layout: () => import('./screens/batches.route'),
  page: () => import('./screens/batch-list.view'),
};

const creation = (name: string, title: string) => ({
  [name]: { title, page: () => import('./screens/batchable-invoices.view') },
  [`${name}.search`]: { title: 'Search', page: () => import('./screens/search-batchable-invoices.view') },
});

export const routes = [
  mount(BRANCH, {
    'invoice-batches': { ...BATCHES, sidebar: { icon: 'file-spreadsheet' } },
    ...creation('invoices.create-batch', 'Create Broker Invoice Batch'),
    ...creation('invoices.customers.create-batch', 'Create Broker Invoice Batch'),
  }),
  mount(CUSTOMER, {
    'invoice-batches': {
      ...BATCHES,
      sidebar: {
        beside: 'Invoices',
        icon: 'file-spreadsheet',
        rights: ['canProcessInvoiceBatches'],
      },
    },
    ...creation('invoices.create-batch', 'New Invoice Batch'),
  }),
  mount([BRANCH, CUSTOMER], {
    ...creation('invoices.truckers.create-batch', 'New Invoice Batch'),
    'invoice-batches.search': { title: 'Search', page: () => import('./screens/search-batches.view') },
    'invoice-batches.show': {
      layout: () => import('./screens/batch.route'),
      page: () => import('./screens/batch.view'),
    },
  }),

  // On a branch's pages, all users who see its invoices may batch them.
  mount(CUSTOMER, {
    'invoices.create-batch': { admits: ['canProcessInvoiceBatches'] },
    'invoices.truckers.create-batch': { admits: ['canProcessInvoiceBatches'] },
  }),
];
