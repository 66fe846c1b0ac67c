import { minutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

interface Stretch {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  breakMinutes?: Maybe<number>;
}

/** Returns the minutes from start to end, without the break. 0 if the start or the end is missing. */
export function workedMinutes({ startAt, endAt, breakMinutes }: Stretch): number {
  return startAt && endAt ? minutesBetween(startAt, endAt) - (breakMinutes ?? 0) : 0;
}
