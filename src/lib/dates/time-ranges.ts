import type { Maybe } from '../values/presence';
import { dayOf, type Day } from './day';
import {
  addMinutes,
  MINUTES_PER_DAY,
  minutesBetween,
  toDate,
  toMillis,
  wholeMinutesBetween,
  type Instant,
} from './instant';
import { timeOf } from './time-of-day';

interface OpenRange {
  startAt?: Maybe<Instant>;
  endAt?: Maybe<Instant>;
}

/** Brings an end into the 24 hours that follow the start, for forms in which only a time of day is typed. */
export function normalizeEndAt(startAt: Instant, endAt: Instant): Date {
  const minutes = wholeMinutesBetween(startAt, endAt);

  if (minutes > MINUTES_PER_DAY) return addMinutes(startAt, minutes % MINUTES_PER_DAY);
  if (minutes >= 0) return toDate(endAt);

  const daysEarly = Math.ceil(minutesBetween(endAt, startAt) / MINUTES_PER_DAY);
  return addMinutes(endAt, daysEarly * MINUTES_PER_DAY);
}

/** False when the range begins or ends part of the way through the day. */
export function isWholeDayRange(startAt: Instant, endAt: Instant, day: Day, zone: string): boolean {
  const startsLate = dayOf(startAt, zone) === day && timeOf(startAt, zone) !== '00:00';
  const endsEarly = dayOf(endAt, zone) === day && timeOf(endAt, zone) !== '23:59';
  return !startsLate && !endsEarly;
}

/**
 * The whole minutes that `b` overlaps `a`, or null. An `a` without a start begins now.
 * A `b` without an end has lasted until now, and is counted to the end of `a`.
 * @public
 */
export function overlapMinutes(a: OpenRange, b: OpenRange, now: Instant): number | null {
  if (a.endAt == null || b.startAt == null) return null;

  const [aStart, aEnd] = [toMillis(a.startAt ?? now), toMillis(a.endAt)];
  const bStart = toMillis(b.startAt);
  if (bStart >= aEnd || toMillis(b.endAt ?? now) <= aStart) return null;

  return wholeMinutesBetween(Math.max(aStart, bStart), Math.min(aEnd, toMillis(b.endAt ?? aEnd)));
}
