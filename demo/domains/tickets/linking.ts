import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { isSkewedFrom, settleTicket } from './placing';

const SHIFT = 'tender-job-schedule-shift';

const ticketIdsOf = (assignment: Row) =>
  (assignment.get('material-transaction-ids') as unknown[]).map(String);
const isInvoiced = (ticket: Row) => ticket.many(`${SHIFT}.time-cards.invoices`).length > 0;

/** Links the ticket to a shift, with its trip. If other tickets share that trip, the ticket gets a new one. */
function link(ticket: Row, shift: Row): void {
  const former = ticket.one('trip');
  const trip =
    former?.many('material-transactions').length === 1
      ? former
      : ticket.db.add('trips', {
          origin: ticket.one('material-site'),
          destination: shift.one('job-schedule-shift.job-site'),
        });

  ticket.set({ trip: trip.set({ [SHIFT]: shift }) });
  settleTicket(ticket);
}

export const shiftAssignments = resource('material-transaction-shift-assignments', {
  required: [SHIFT],
  filters: {
    'material-transactions': (assignment, { list }) =>
      ticketIdsOf(assignment).some((id) => list.includes(id)),
  },
  computed: {
    broker: (assignment) => assignment.one(`${SHIFT}.job-schedule-shift.broker`),
    trucker: (assignment) => assignment.one(`${SHIFT}.accepted-trucker`),
    'job-production-plan': (assignment) =>
      assignment.one(`${SHIFT}.job-schedule-shift.job.job-production-plan`),
  },
  meta: { can_delete: (assignment) => !assignment.flag('is-processed') },
  onCreate(assignment, { db }) {
    const shift = assignment.one(SHIFT);
    if (!shift?.one('tender')?.is('broker-tenders'))
      throw invalid("Tickets can only be linked to a trucker's shift.");

    const tickets = ticketIdsOf(assignment).flatMap((id) => db.find('material-transactions', id) ?? []);
    const skewed = tickets.find((ticket) => isSkewedFrom(shift, ticket));
    const invoiced = tickets.find(isInvoiced);

    if (skewed && !assignment.flag('skip-material-transaction-shift-skew-validation'))
      throw invalid(`Ticket ${skewed.text('ticket-number')} is too far from the start of the shift.`);
    if (invoiced && !assignment.flag('enable-link-invoiced'))
      throw invalid(`Ticket ${invoiced.text('ticket-number')} has been invoiced.`);

    for (const ticket of tickets) if (!isInvoiced(ticket)) link(ticket, shift);
    assignment.set({ 'is-processed': !invoiced });
  },
});
