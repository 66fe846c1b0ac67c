import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';

const DISPATCHER = DEMO_USERS.operations.id;

const DIVERSIONS = [
  { tons: null, instructions: 'The paver is down. Take the whole load across town and ask for the foreman.' },
  { tons: 6.5, instructions: 'Drop what is left at the patch crew on your way back.' },
];

/** Loads that did not simply go from the plant to their job: diverted, preloaded, or booked on the wrong shift. */
export const detoursSeed = seed('ticket-detours', [livePlanSeed], ({ db, calendar }) => {
  const tickets = livePlanOf(db).many('material-transactions');

  for (const [index, { tons, instructions }] of DIVERSIONS.entries()) {
    const ticket = tickets[9 + index * 5];
    if (!ticket) continue;

    db.add('material-transaction-diversions', {
      'material-transaction': ticket,
      broker: 1,
      'new-job-site': index + 1,
      'new-delivery-date': calendar.dayOf(ticket.text('transaction-at')),
      'diverted-tons-explicit': tons,
      'driver-instructions': instructions,
      'created-by': DISPATCHER,
    });
  }

  const preloaded = tickets[1];
  const trailer = preloaded?.one('tender-job-schedule-shift.trailer');
  if (trailer)
    db.add('material-transaction-preloads', {
      'material-transaction': preloaded,
      trailer,
      'preloaded-at': preloaded?.get('transaction-at'),
      'preload-minutes': 45,
    });

  const [misbooked, neighbour] = db.all('material-transactions');
  if (misbooked && neighbour)
    db.add('material-transaction-shift-assignments', {
      'material-transaction-ids': [misbooked.id],
      'tender-job-schedule-shift': neighbour.one('tender-job-schedule-shift'),
      'enable-link-invoiced': true,
      comment: 'The scale house typed in the wrong truck number.',
      'created-by': DISPATCHER,
      'created-at': calendar.minutesAfter(-24 * 60),
    });

  for (const [index, ticket] of db.where('material-transactions', { status: 'unmatched' }).entries())
    ticket.one('source')?.set({ 'hauler-type': index % 2 ? 'Hired' : 'Company' });
});
