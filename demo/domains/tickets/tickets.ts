import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { isCountedTicket } from '@lib/hauling/tickets';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';

/** Whether the load has come to its job: neither refused nor voided. */
export const isCounted = (ticket: Row) =>
  isCountedTicket({ status: ticket.text('status'), isVoided: ticket.flag('is-voided') });

/** Adds up the tons of the tickets that are still valid. */
export function tonsOfTickets(tickets: readonly Row[]): number {
  const quantities = tickets
    .filter((ticket) => ticket.text('status') !== 'invalidated' && !ticket.flag('is-voided'))
    .flatMap((ticket) => ticket.many('material-unit-of-measure-quantities'))
    .filter((quantity) => quantity.one('unit-of-measure')?.text('name') === 'Ton');

  return roundTo(
    sumBy(quantities, (quantity) => quantity.number('quantity')),
    2,
  );
}

export const tickets = resource('material-transactions', {
  computed: {
    'tender-job-schedule-shift': (ticket) => ticket.one('trip.tender-job-schedule-shift'),
    'time-zone-id': (ticket) =>
      ticket.one('trip.tender-job-schedule-shift')?.text('time-zone-id') || ticket.db.calendar.zone,
  },
  meta: { material_type_display_name: (ticket) => ticket.one('material-type')?.text('display-name') },
  dependents: ['material-unit-of-measure-quantities', 'material-transaction-status-changes'],
});

const acceptedOn = (shift: Row) =>
  shift.many('material-transactions').filter((ticket) => ticket.text('status') === 'accepted');

/** Adds up a figure of the trips of a shift's accepted loads, each weighted by its tons or by 1. */
const hauled = (tripKey: string, per: 'ton' | 'load') => (shift: Row) =>
  roundTo(
    sumBy(
      acceptedOn(shift),
      (ticket) => (ticket.one('trip')?.number(tripKey) ?? 0) * (per === 'ton' ? tonsOfTickets([ticket]) : 1),
    ),
    2,
  );

export const shiftTickets = resource('tender-job-schedule-shifts', {
  computed: { 'material-transactions': (shift) => shift.many('trips.material-transactions') },
  meta: {
    total_accepted_tons: (shift) => tonsOfTickets(acceptedOn(shift)),
    total_accepted_transactions: (shift) => acceptedOn(shift).length,
    total_accepted_material_transaction_loads: (shift) => acceptedOn(shift).length,
    total_accepted_ton_miles: hauled('mileage', 'ton'),
    total_accepted_load_miles: hauled('mileage', 'load'),
    total_accepted_ton_minutes: hauled('minutes', 'ton'),
    total_accepted_load_minutes: hauled('minutes', 'load'),
  },
});

export const planTickets = resource('job-production-plans', {
  computed: { tons: (plan) => tonsOfTickets(plan.many('material-transactions').filter(isCounted)) },
});

const tonsRejectedIn = (inspection: Row) =>
  sumBy(inspection.many('material-transaction-inspection-rejections'), (rejection) =>
    rejection.number('quantity'),
  );

export const inspections = resource('material-transaction-inspections', {
  required: ['material-transaction'],
  dependents: ['material-transaction-inspection-rejections'],
  computed: {
    'job-production-plan': (inspection) => inspection.one('material-transaction.job-production-plan'),
    'tons-rejected': tonsRejectedIn,
    'tons-accepted': (inspection) =>
      roundTo(tonsOfTickets(inspection.many('material-transaction')) - tonsRejectedIn(inspection), 2),
  },
});
