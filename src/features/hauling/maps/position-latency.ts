import { secondsBetween } from '@lib/dates/instant';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

/** The fields of a user location estimate that a marker reads. */
export interface LocationEstimate {
  userId: Maybe<string>;
  lastKnownLatitude: Maybe<Numeric>;
  lastKnownLongitude: Maybe<Numeric>;
  /** How old the position was when the server made the estimate. */
  lastKnownLatencySeconds: Maybe<number>;
  createdAt: Maybe<Date>;
}

/** How old a position is, in seconds. Without `now` it is the age that the server gave. */
export function latencyOf(
  { lastKnownLatencySeconds, createdAt }: LocationEstimate,
  now: Date | null,
): number {
  const elapsed = now && createdAt ? Math.trunc(secondsBetween(createdAt, now)) : 0;

  return Math.abs((lastKnownLatencySeconds ?? 0) + elapsed);
}

/** Short enough for a pin: "45s", "12m", "3h". */
export function formatLatency(seconds: number): string {
  if (seconds < 60) return `${Math.floor(seconds)}s`;

  return seconds < 3600 ? `${Math.floor(seconds / 60)}m` : `${Math.floor(seconds / 3600)}h`;
}
