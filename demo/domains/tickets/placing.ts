import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { hoursBetween } from '@lib/dates/instant';

const SKIPS_SKEW = 'skip-material-transaction-shift-skew-validation';
const SKEWED_AFTER_HOURS = 18;

export function isSkewedFrom(shift: Row, ticket: Row): boolean {
  return (
    Math.trunc(Math.abs(hoursBetween(shift.text('start-at'), ticket.text('transaction-at')))) >
    SKEWED_AFTER_HOURS
  );
}

/** A ticket's plan, site and supplier follow from its trip. */
export function settleTicket(ticket: Row): void {
  const site = [ticket.one('trip.origin'), ticket.one('trip.destination')].find((end) =>
    end?.is('material-sites'),
  );
  if (site) ticket.set({ 'material-site': site, 'material-supplier': site.one('material-supplier') });

  const shift = ticket.one('tender-job-schedule-shift');
  ticket.set({ 'job-production-plan': shift?.one('job-schedule-shift.job.job-production-plan') ?? null });
  if (!shift || ticket.text('status') !== 'unmatched') return;

  ticket.set({ status: 'submitted' });
  ticket.db.add('material-transaction-status-changes', {
    'material-transaction': ticket,
    status: 'submitted',
    'changed-at': ticket.db.calendar.now,
    comment: `Link shift: ${shift.id}`,
  });
}

function refuseSkew(ticket: Row): void {
  const shift = ticket.one('tender-job-schedule-shift');

  if (shift && !ticket.flag(SKIPS_SKEW) && isSkewedFrom(shift, ticket))
    throw invalid({ 'transaction-at': 'is too far from the start of the shift' });
}

export const placedTickets = resource('material-transactions', {
  filters: {
    'transaction-date': (ticket, { list }) =>
      list.includes(ticket.db.calendar.dayOf(ticket.text('transaction-at'))),
  },
  onCreate(ticket) {
    refuseSkew(ticket);
    ticket.set({ [SKIPS_SKEW]: false });
    if (ticket.one('trip')) settleTicket(ticket);
  },
  onUpdate(ticket, _context, previous) {
    if ('trip' in previous && ticket.text('status') === 'accepted')
      throw invalid({ trip: 'cannot be changed once the ticket is accepted' });
    if ('transaction-at' in previous) refuseSkew(ticket);
    if ('trip' in previous) settleTicket(ticket);
    // The load was sold at the plant under the plan's job number, and nobody hauled it for the branch.
    else if ('job-production-plan' in previous && ticket.text('status') === 'unmatched')
      ticket.set({ status: 'accepted' });

    ticket.set({ [SKIPS_SKEW]: false });
  },
});

export const ticketTrips = resource('trips', {
  onUpdate(trip) {
    trip.many('material-transactions').forEach(settleTicket);
    trip.set({ [SKIPS_SKEW]: false });
  },
});

export const ticketQuantities = resource('material-unit-of-measure-quantities', {
  required: ['material-transaction', 'unit-of-measure', 'quantity'],
});
