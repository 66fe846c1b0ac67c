import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';

/** The tons of the tickets that count. */
function tonsOfTickets(tickets: readonly Row[]): number {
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
    'time-zone-id': (ticket) => ticket.db.calendar.zone,
  },
  meta: { material_type_display_name: (ticket) => ticket.one('material-type')?.text('display-name') },
  dependents: ['material-unit-of-measure-quantities', 'material-transaction-status-changes'],
});

export const shiftTickets = resource('tender-job-schedule-shifts', {
  computed: { 'material-transactions': (shift) => shift.many('trips.material-transactions') },
});

export const planTickets = resource('job-production-plans', {
  computed: { tons: (plan) => tonsOfTickets(plan.many('material-transactions')) },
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
