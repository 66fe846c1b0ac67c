import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { legsOf, positionAt, roundsOf } from './itinerary';

const SECONDS_BETWEEN_REPORTS = 20;

/** Makes the position of a shift's driver follow their truck, until a real phone reports one. */
export function followTruck(shift: Row): void {
  const { db } = shift;
  const user = shift.one('seller-operations-contact');
  const estimate =
    db.where('user-location-estimates', { user })[0] ??
    db.add('user-location-estimates', { user, 'last-known-time-zone-id': db.calendar.zone });

  estimate.set({ '_followed-shift': shift.id });
}

function followed(key: string, read: (place: { lat: number; lng: number }, at: number) => string) {
  return (estimate: Row) => {
    const { db } = estimate;
    const shift = db.find('tender-job-schedule-shifts', estimate.text('_followed-shift'));
    const at = Date.parse(db.calendar.now) - SECONDS_BETWEEN_REPORTS * 1000;
    const place = shift && positionAt(legsOf(roundsOf(shift)), at);

    return place ? read(place, at) : estimate.stored[key];
  };
}

export const livePositions = resource('user-location-estimates', {
  isUnpaged: true,
  computed: {
    'last-known-latitude': followed('last-known-latitude', ({ lat }) => lat.toFixed(5)),
    'last-known-longitude': followed('last-known-longitude', ({ lng }) => lng.toFixed(5)),
    'last-known-at': followed('last-known-at', (_place, at) => new Date(at).toISOString()),
  },
});

// The demo keeps only each machine's last position, so it ignores the requested time.
export const equipmentPositions = resource('equipment-location-estimates', {
  filters: { 'earliest-event-at': () => true },
  computed: {
    'as-of': (estimate) => estimate.db.calendar.now,
    'last-known-at': (estimate) => estimate.db.calendar.minutesAfter(-1),
    'last-known-latency-seconds': () => 60,
  },
});
