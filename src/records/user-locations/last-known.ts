import { belongsTo, dateTime, number, string } from '@core/store/fields';
import type { Zone } from '@lib/dates/zone';
import { isPresent, type Maybe } from '@lib/values/presence';

/** A position is "live" for this many minutes. */
export const LIVE_THRESHOLD_MINUTES = 5;
const RECENT_THRESHOLD_MINUTES = 15;

export const POSITION_FIELDS = {
  lastKnownLatitude: string,
  lastKnownLongitude: string,
  lastKnownSourceClassName: string,
  lastKnownTimeZoneId: string<Zone>(),
  /** The age of the position at the time in the query. Negative if the position is newer than that. */
  lastKnownLatencySeconds: number,
  lastKnownAt: dateTime,
};

export const LAST_KNOWN_FIELDS = {
  ...POSITION_FIELDS,
  createdAt: dateTime({ readOnly: true }),
  user: belongsTo('user'),
};

interface LastKnown {
  lastKnownLatitude: Maybe<string>;
  lastKnownLongitude: Maybe<string>;
  lastKnownLatencySeconds: Maybe<number>;
}

export function isLocationKnown({ lastKnownLatitude, lastKnownLongitude }: LastKnown): boolean {
  return isPresent(lastKnownLatitude) && isPresent(lastKnownLongitude);
}

export function latencySecondsOf({ lastKnownLatencySeconds: seconds }: LastKnown): number | null {
  return seconds == null ? null : Math.abs(seconds);
}

export function isLive(estimate: LastKnown): boolean {
  return isKnownWithin(estimate, LIVE_THRESHOLD_MINUTES);
}

export function wasRecentlyLive(estimate: LastKnown): boolean {
  return isKnownWithin(estimate, RECENT_THRESHOLD_MINUTES);
}

/** Returns green for a live position, yellow for one that was live a few minutes ago, or else grey. */
export function trackingColorOf(latencySeconds: number | null): 'green' | 'yellow' | 'grey' {
  const minutes = (latencySeconds ?? Infinity) / 60;
  if (minutes < LIVE_THRESHOLD_MINUTES) return 'green';

  return minutes < RECENT_THRESHOLD_MINUTES ? 'yellow' : 'grey';
}

function isKnownWithin(estimate: LastKnown, minutes: number): boolean {
  return isLocationKnown(estimate) && (latencySecondsOf(estimate) ?? Infinity) < minutes * 60;
}
