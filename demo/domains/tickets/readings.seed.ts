import { seed } from '@demo/engine/seed';
import { sortBy } from '@lib/lists/sort-by';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { readingOf } from './readings';
import { tonsOfTickets } from './tickets';

/** The live plan's latest loads were typed in by their drivers. Their photos agree, differ, or have not been read. */
export const readingsSeed = seed('ticket-readings', [livePlanSeed], ({ db }) => {
  const latest = sortBy(livePlanOf(db).many('material-transactions'), (ticket) =>
    ticket.text('transaction-at'),
  ).slice(-5);

  for (const [index, ticket] of latest.toReversed().entries()) {
    const driver = ticket.one('trip.tender-job-schedule-shift.seller-operations-contact');
    const tons = tonsOfTickets([ticket]);

    ticket.set({ source: driver });
    db.add('file-attachments', {
      'attached-to': ticket,
      'file-name': 'ticket.jpg',
      'object-key': `ticket-${ticket.id}`,
      'created-by': driver,
      _reading: index === 2 ? null : readingOf(ticket, index === 1 ? tons + 1 : tons),
    });
  }
});
