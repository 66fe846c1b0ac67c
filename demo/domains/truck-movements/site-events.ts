import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { resource } from '@demo/engine/resource';
import { sortBy } from '@lib/lists/sort-by';
import { roundsOf } from './itinerary';

const SHIFT = 'tender-job-schedule-shift';

const shiftOf = (event: Row) => event.one(SHIFT) ?? event.one(`material-transaction.${SHIFT}`);

const mayChange = (event: Row, { user }: Context) =>
  user.flag('is-admin') ||
  [event.one('created-by'), shiftOf(event)?.one('seller-operations-contact')].includes(user);

export const siteEvents = resource('site-events', {
  declares: {
    relationships: [{ key: 'created-by', target: 'users', isMany: false }],
  },
  required: ['event-type', 'event-at'],
  computed: {
    broker: (event) => shiftOf(event)?.one('tender.buyer'),
    trucker: (event) => shiftOf(event)?.one('tender.seller'),
  },
  filters: {
    customer: `${SHIFT}.job-schedule-shift.customer`,
    'driver-day': `${SHIFT}.trucker-shift-set`,
    'most-recent-by-driver-day'(event, { isTrue }) {
      const ofDay = event.many(`${SHIFT}.trucker-shift-set.tender-job-schedule-shifts.site-events`);
      return !isTrue || sortBy(ofDay, (other) => other.text('event-at')).at(-1) === event;
    },
  },
  meta: { current_user_can_update: mayChange, current_user_can_destroy: mayChange },
  onCreate: (event) => event.set({ [SHIFT]: shiftOf(event) }),
});

export const siteEventsOfShifts = resource('tender-job-schedule-shifts', {
  declares: {
    relationships: [{ key: 'site-events', target: 'site-events', isMany: true, inverse: SHIFT }],
  },
});

export const siteEventsOfTickets = resource('material-transactions', {
  declares: {
    relationships: [
      { key: 'site-events', target: 'site-events', isMany: true, inverse: 'material-transaction' },
    ],
  },
});

/** Adds an arrival and a departure for each of a truck's stays so far. Some drivers also record when they unload. */
export function addSiteEvents(shift: Row, { recordsUnloading }: { recordsUnloading: boolean }): void {
  const { db } = shift;

  for (const { ticket, loading, unloading } of roundsOf(shift)) {
    for (const [kind, stay] of Object.entries({ load: loading, unload: unloading })) {
      const margin = (stay.end - stay.start) / 5;
      const work = { start_work: stay.start + margin, stop_work: stay.end - margin };
      const times = {
        arrive_site: stay.start,
        ...(recordsUnloading && kind === 'unload' && work),
        depart_site: stay.end,
      };

      for (const [type, time] of Object.entries(times)) {
        const at = new Date(time).toISOString();
        if (at > db.calendar.now) return;

        db.add('site-events', {
          [SHIFT]: shift,
          'material-transaction': ticket,
          'event-site': stay.site,
          'event-type': type,
          'event-kind': kind,
          'event-at': at,
          'event-latitude': stay.from.lat,
          'event-longitude': stay.from.lng,
          'created-at': at,
          'updated-at': at,
        });
      }
    }
  }
}
