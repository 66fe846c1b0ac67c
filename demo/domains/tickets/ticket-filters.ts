import type { Row } from '@demo/database/row';
import { type FilterValue, resource } from '@demo/engine/resource';

const SHIFT = 'trip.tender-job-schedule-shift';
const JOB = `${SHIFT}.job-schedule-shift.job`;

const SOURCE_TYPES = {
  User: 'users',
  RawMaterialTransaction: 'raw-material-transactions',
  TicketReport: 'ticket-report-dispatches',
};

function rawValueOf(ticket: Row, key: string): string {
  const source = ticket.one('source');
  const data = source?.is('raw-material-transactions') ? source.get('raw-data') : undefined;

  return (data as Record<string, string> | undefined)?.[key] ?? '';
}

const rawText =
  (key: string) =>
  (ticket: Row, { text }: FilterValue) =>
    rawValueOf(ticket, key).toLowerCase().includes(text.toLowerCase());
const rawFlag =
  (key: string) =>
  (ticket: Row, { isTrue }: FilterValue) =>
    (rawValueOf(ticket, key) === 'T') === isTrue;
const has =
  (path: string) =>
  (ticket: Row, { isTrue }: FilterValue) =>
    Boolean(ticket.one(path)) === isTrue;

export const ticketListFilters = resource('material-transactions', {
  filters: {
    status(ticket, { list }) {
      const status = ticket.text('status');
      return (
        list.includes(status) ||
        list.includes('all') ||
        (list.includes('all live') && status !== 'invalidated')
      );
    },
    'source-type': (ticket, { list }) =>
      Object.entries(SOURCE_TYPES).some(
        ([name, type]) => list.includes(name) && ticket.one('source')?.is(type),
      ),
    'job-or-sales-customer': (ticket, { names }) =>
      names(ticket.one(`${JOB}.customer`)) || names(ticket.one('sales-customer')),
    'job-site': (ticket, { names }) =>
      names(
        [...ticket.many('trip.origin'), ...ticket.many('trip.destination')].filter((end) =>
          end.is('job-sites'),
        ),
      ),
    customer: `${JOB}.customer`,
    trucker: `${SHIFT}.accepted-trucker`,
    'trucker-shift-set': `${SHIFT}.trucker-shift-set`,
    invoice: `${SHIFT}.time-cards.invoices`,
    'business-unit': 'job-production-plan.business-unit',
    'shift-job-number': 'job-production-plan.job-number',
    'shift-truck-number': `${SHIFT}.trailer.number`,
    'ultimate-material-type': 'material-type.base-qualified-name',
    'has-shift': has(SHIFT),
    'has-mix-design': has('material-mix-design'),
    'raw-truck-name': rawText('truck_id'),
    'raw-trucker-name': rawText('trucker_name'),
    'raw-material-id': rawText('material_id'),
    'raw-job-number': rawText('ticket_job_number'),
    'raw-is-voided': rawFlag('is_voided'),
    'raw-is-millings': rawFlag('is_millings'),
  },
});
