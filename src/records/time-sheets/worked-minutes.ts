import { minutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

interface Stretch {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  breakMinutes?: Maybe<number>;
}

/** From start to end, less the break; 0 until both are known. */
export function workedMinutes({ startAt, endAt, breakMinutes }: Stretch): number {
  return startAt && endAt ? minutesBetween(startAt, endAt) - (breakMinutes ?? 0) : 0;
}
