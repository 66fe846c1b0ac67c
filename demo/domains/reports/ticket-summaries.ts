import type { Row, Rows } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { timeOf } from '@lib/dates/time-of-day';
import { containsText } from '@lib/text/search';
import { isHauledFromJob } from '../plans/segments';
import { isCounted, tonsOfTickets } from '../tickets/tickets';
import { calendarLevels, count, entity, fillIn, idAndName, meanOf, type Summary, sumOf } from './summary';

const PLAN = 'job-production-plan';

const dayOf = (ticket: Row) => ticket.db.calendar.dayOf(ticket.text('transaction-at'));

function countedTickets(db: Rows): Row[] {
  return db
    .all('material-transactions')
    .filter((ticket) => ticket.get('transaction-at'))
    .filter(isCounted);
}

const TICKETS = {
  hasIdSuffix: true,
  levels: {
    ...calendarLevels(dayOf),
    hour: (ticket) => Number(timeOf(ticket.text('transaction-at'), ticket.db.calendar.zone).slice(0, 2)),
    broker: entity((ticket) =>
      idAndName(ticket.one(`${PLAN}.broker`) ?? ticket.one('material-supplier.broker')),
    ),
    customer: entity((ticket) => idAndName(ticket.one(`${PLAN}.customer`) ?? ticket.one('sales-customer'))),
    trucker: 'tender-job-schedule-shift.tender.seller',
    job_production_plan: PLAN,
    project: `${PLAN}.project`,
    business_unit: `${PLAN}.business-unit`,
    job_site: `${PLAN}.job-site`,
    material_type: 'material-type',
    material_site: 'material-site',
    material_supplier: 'material-supplier',
    status: (ticket) => ticket.text('status'),
    job_number: (ticket) => ticket.one(PLAN)?.text('job-number'),
    material_type_fully_qualified_name_base: (ticket) =>
      ticket.one('material-type')?.text('base-qualified-name'),
    // The direction as seen from the material site.
    direction: (ticket) => (isHauledFromJob(ticket.one('material-type')) ? 'inbound' : 'outbound'),
  },
  filters: {
    date_min: (ticket, day) => dayOf(ticket) >= day,
    date_max: (ticket, day) => dayOf(ticket) <= day,
    job_number_or_name: (ticket, text) =>
      ['job-number', 'job-name'].some((key) => containsText(ticket.one(PLAN)?.text(key), text)),
  },
  metrics: {
    tons_sum: sumOf((ticket) => tonsOfTickets([ticket])),
    material_transaction_count: count,
  },
} satisfies Summary;

const CYCLES: Summary = {
  ...TICKETS,
  levels: { ...TICKETS.levels, origin: 'trip.origin', destination: 'trip.destination' },
  metrics: {
    ...TICKETS.metrics,
    cycle_minutes_avg: meanOf((ticket) => ticket.number('cycle-minutes') || null),
  },
};

export const materialTransactionSummaries = resource('material-transaction-summaries', {
  onCreate(request, { db }) {
    fillIn(request, countedTickets(db), TICKETS);
    request.set({ 'metric-headers': Object.keys(TICKETS.metrics) });
  },
});

export const cycleSummaries = resource('cycle-summaries', {
  onCreate(request, { db }) {
    const hauled = countedTickets(db).filter((ticket) => ticket.one('trip'));

    fillIn(request, hauled, CYCLES);
  },
});
