import { seed } from '@demo/engine/seed';
import { livePlanOf } from '../truck-movements/live-plan';
import { addTicket } from './add-ticket';
import { readingsSeed } from './readings.seed';

const STATUSES = ['editing', 'rejected', 'denied', 'invalidated'];
const FIRST_TICKET_NUMBER = 61_200;

/** Adds tickets that another of today's drivers has typed in: one for each status that hauled loads never have. */
export const driverTicketsSeed = seed('driver-tickets', [readingsSeed], ({ db, calendar, scale }) => {
  const load = db
    .all('material-transactions')
    .filter((ticket) => ticket.one('job-production-plan')?.text('start-on') === calendar.today)
    .findLast((ticket) => ticket.one('job-production-plan') !== livePlanOf(db));
  const [materialSite, materialType] = [load?.one('material-site'), load?.one('material-type')];
  const trip = load?.one('trip');
  const shift = trip?.one('tender-job-schedule-shift');
  if (!load || !materialSite || !materialType || !trip || !shift || scale === 'large') return;

  for (const [index, status] of STATUSES.entries())
    addTicket(
      db,
      {
        at: calendar.minutesAfter(index + 1, load.text('transaction-at')),
        tons: 20,
        ticketNumber: FIRST_TICKET_NUMBER + index,
        status,
        materialSite,
        materialType,
      },
      {
        source: shift.one('seller-operations-contact'),
        'job-production-plan': load.one('job-production-plan'),
        trip: db.add('trips', {
          'tender-job-schedule-shift': shift,
          origin: trip.one('origin'),
          destination: trip.one('destination'),
        }),
      },
    );
});
