import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { worksDirectly } from './add-invoices';
import { batchingKeyOf } from './batches';

const customersOf = (invoice: Row) => invoice.many('time-cards.customer');
const unitsOf = (invoice: Row) => invoice.many('time-cards.job-production-plan.business-unit');
const hasTicketReport = (invoice: Row) =>
  invoice.many('time-cards.tender-job-schedule-shift.material-transactions').length > 0;

export function isDirect(invoice: Row): boolean {
  const [customer, ...others] = new Set(customersOf(invoice));
  return (
    invoice.is('trucker-invoices') && others.length === 0 && worksDirectly(invoice.one('seller'), customer)
  );
}

export const invoiceFilters = resource('invoices', {
  filters: {
    customer: (invoice, { names }) => names(customersOf(invoice)),
    'ticket-number': 'time-cards.ticket-number',
    'quick-books-id': (invoice, { list }) =>
      invoice.has('quickbooks-id') && list.includes(invoice.text('quickbooks-id')),
    'having-plans-with-job-number-like': (invoice, { text }) =>
      invoice.many('time-cards.job-production-plan').some((plan) => plan.text('job-number').includes(text)),
    'business-unit': (invoice, { names }) => names(unitsOf(invoice)),
    'not-business-unit': (invoice, { names }) => !names(unitsOf(invoice)),
    'has-ticket-report': (invoice, { isTrue }) => hasTicketReport(invoice) === isTrue,
    'is-management-service-type': (invoice, { isTrue }) => isDirect(invoice) === isTrue,
    'batch-status'(invoice, { text }) {
      const [type = '', , status = ''] = text.split('|');
      return (
        invoice.has(batchingKeyOf(type)) && status.split('+').includes(invoice.text(batchingKeyOf(type)))
      );
    },
  },
  meta: {
    has_ticket_report: hasTicketReport,
    payment_terms_details: () => 'Net 30',
    default_organization_invoices_batch_status: (invoice) => invoice.text('broker-batching-status'),
  },
});

export const invoicedCards = resource('time-cards', { filters: { invoice: 'invoices' } });
