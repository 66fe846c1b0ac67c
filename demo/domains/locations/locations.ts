/*
 * Keeps one last known position for each user and derives from it, and from the user's shifts,
 * whether someone is being tracked. Positions come in either as location events or as posts from a
 * phone, and both end in `place`, which updates the user's estimate or adds the first one. A
 * phone's post also stamps the user with the time, and `is_transmitting_location` depends on that
 * stamp.
 */
import type { Row } from '@demo/database/row';
import { endpoint } from '@demo/engine/endpoint';
import { resource } from '@demo/engine/resource';
import { secondsBetween } from '@lib/dates/instant';
import type { Coordinates } from '@platform/maps/geometry';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';

// The demo keeps only each user's last position, so it ignores the requested time.
const anyMoment = () => true;

/**
 * Both computed values read the current clock, so the latency grows until a new position arrives.
 */
export const userLocationEstimates = resource('user-location-estimates', {
  filters: { 'as-of': anyMoment, 'earliest-event-at': anyMoment, 'latest-event-at': anyMoment },
  computed: {
    'created-at': (estimate) => estimate.db.calendar.now,
    'last-known-latency-seconds': (estimate) =>
      Math.round(secondsBetween(estimate.text('last-known-at'), estimate.db.calendar.now)),
  },
});

export const userLocationEvents = resource('user-location-events', {
  required: ['user', 'event-latitude', 'event-longitude', 'provenance'],
  onCreate(event, { user }) {
    // Two users are involved: the one who makes the request is recorded here, while the position
    // belongs to the user named in the event.
    event.set({ 'updated-by': user });
    place(event.one('user'), {
      latitude: event.number('event-latitude'),
      longitude: event.number('event-longitude'),
    });
  },
});

/** The address to which a tracking phone posts its positions. */
export const deviceLocationEvents = endpoint('POST', '/v1/device-location-events', ({ user, body, db }) => {
  place(user, body as Coordinates);
  // `place` does not set this. Without it a phone that keeps posting would count as silent once
  // the threshold has passed.
  user.set({ 'last-device-location-event-at': db.calendar.now });

  return Response.json({}, { status: 201 });
});

export const devices = resource('devices', {
  filters: { 'has-push-token': (device, { isTrue }) => Boolean(device.text('fcm-push-token')) === isTrue },
  onCreate: (device) => device.one('user')?.set({ 'has-device': true }),
});

export const deviceDiagnostics = resource('device-diagnostics', {
  onCreate(diagnostic, { db }) {
    // The phone names itself by its identifier, which is resolved to a device row here. An unknown
    // identifier gives null, and the diagnostic is kept.
    diagnostic.set({
      device: db.where('devices', { identifier: diagnostic.text('device-identifier') })[0] ?? null,
    });
    diagnostic.one('user')?.set({ 'last-device-diagnostic': diagnostic });
  },
});

export const trackedUsers = resource('users', {
  meta: {
    is_laborer: (user, { db }) => db.where('laborers', { user }).length > 0,
    // Compares instants as text. An event exactly as old as the threshold no longer counts.
    is_transmitting_location: (user, { db }) =>
      user.text('last-device-location-event-at') > db.calendar.minutesAfter(-LIVE_THRESHOLD_MINUTES),
    is_driver_on_active_shift: (user, { db }) =>
      db.where('tender-job-schedule-shifts', { 'seller-operations-contact': user }).some(isUnderWay),
  },
});

export const trackedShifts = resource('tender-job-schedule-shifts', {
  meta: {
    calculations: (shift) => ({ shift_implied_time_card_start_at: shift.get('implied-time-card-start-at') }),
  },
});

/**
 * The start is included and the end is not: a shift from 07:00 to 15:00 is under way at 07:00 but
 * no longer at 15:00.
 */
function isUnderWay(shift: Row): boolean {
  const { now } = shift.db.calendar;

  return !shift.get('cancelled-at') && shift.text('start-at') <= now && now < shift.text('end-at');
}

function place(user: Row | undefined, { latitude, longitude }: Coordinates): void {
  if (!user) return;

  const { db } = user;
  // Reusing the existing row keeps a user at one estimate, however many positions arrive.
  const estimate =
    db.where('user-location-estimates', { user })[0] ?? db.add('user-location-estimates', { user });
  estimate.set({
    'last-known-latitude': String(latitude),
    'last-known-longitude': String(longitude),
    'last-known-at': db.calendar.now,
    '_followed-shift': null,
  });
}
