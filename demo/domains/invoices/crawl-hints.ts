import type { Rows } from '@demo/database/row';
import { crawlHints } from '@demo/engine/crawl-hints';
import { isDirect } from './invoice-filters';

const first = (db: Rows, type: string, values = {}) => db.where(type, values)[0];
const brokerInvoice = {
  params: (db: Rows) => ({ invoice_id: first(db, 'broker-invoices', { buyer: db.get('customers', 1) }) }),
};
const truckerInvoice = {
  params: (db: Rows) => ({ invoice_id: first(db, 'trucker-invoices', { seller: db.get('truckers', 1) }) }),
};
const directInvoice = {
  params: (db: Rows) => ({
    invoice_id: db
      .all('trucker-invoices')
      .find((invoice) => isDirect(invoice) && invoice.one('time-cards.customer')?.id === '1'),
  }),
};

export const invoiceCrawlHints = crawlHints({
  types: { invoice_batch_id: 'organization-invoices-batches', payment_id: 'trucker-invoice-payments' },
  routes: {
    'branches.show.invoices.show': brokerInvoice,
    'customers.show.invoices.show': brokerInvoice,
    'invoices.customers.show': brokerInvoice,
    'invoices.truckers.show': truckerInvoice,
    'customers.show.invoices.truckers.show': directInvoice,
    'truckers.show.invoices.show': truckerInvoice,
    // The page also asks for gaps in the time cards that wait for an invoice.
    'invoices.generation': { optionalRequests: /^\/v1\/time-cards\?/ },
    'invoices.generation.show': {
      params: (db) => ({ invoice_generation_id: db.all('invoice-generations')[0] }),
    },
    'payments.balance': { skip: 'Its steps take seven seconds by design' },
  },
});
