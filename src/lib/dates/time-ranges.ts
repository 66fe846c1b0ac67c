import type { Maybe } from '../values/presence';
import { dayOf, type Day } from './day';
import {
  addMinutes,
  hoursBetween,
  inZone,
  type Instant,
  MINUTES_PER_DAY,
  toDate,
  wholeMinutesBetween,
} from './instant';
import { addDaysInZone, buildNewTime, timeOf } from './time-of-day';
import type { Zone } from './zone';

/**
 * Brings an end into the day that follows the start, for forms in which only a time of day is typed. It moves by the zone's
 * clock: a night shift that is typed to end at 4 AM does so also in the night when the clocks change.
 */
export function normalizeEndAt(startAt: Instant, endAt: Instant, zone: Zone): Date {
  const minutes = wholeMinutesBetween(startAt, endAt);

  if (minutes < 0) return addDaysInZone(endAt, Math.ceil(daysInZone(endAt, startAt, zone)), zone);

  const days = daysInZone(startAt, addMinutes(startAt, minutes), zone);
  return days > 1 ? addDaysInZone(endAt, -Math.floor(days), zone) : toDate(endAt);
}

/** The same reading of the clock on the day of `near`, or on a neighbouring day if it is much nearer there. */
export function onDayNear(near: Instant, at: Instant, zone: Zone): Date {
  const { year, month, day } = inZone(near, zone);
  const onSameDay = buildNewTime(at, zone, { year, month, day });
  const hours = hoursBetween(near, onSameDay);

  return Math.abs(hours) > 18 ? addDaysInZone(onSameDay, -Math.sign(hours), zone) : onSameDay;
}

/** The last time up to `latest` at which the zone's clocks show the same. */
export function lastSuchTime(at: Instant, latest: Instant, zone: Zone): Date {
  return addDaysInZone(at, Math.floor(daysInZone(at, latest, zone)), zone);
}

export function isWithinDayOf(near: Instant, at: Instant): boolean {
  return Math.abs(hoursBetween(near, at)) <= 24;
}

/** Whether an end is one that may be taken for the time of day only. */
export function isWithinDayAfter(startAt: Maybe<Instant>, endAt: Maybe<Instant>): boolean {
  return !!startAt && !!endAt && wholeMinutesBetween(startAt, endAt) <= MINUTES_PER_DAY;
}

/** The end of a range whose start has been moved. It comes along, unless its day was another on purpose. */
export function endAfterMove(
  { startAt, endAt }: { startAt: Maybe<Date>; endAt: Maybe<Date> },
  newStartAt: Maybe<Date>,
  zone: Zone,
): Date | null {
  if (!endAt || !newStartAt || (startAt && !isWithinDayAfter(startAt, endAt))) return endAt ?? null;

  return normalizeEndAt(newStartAt, endAt, zone);
}

/** With fractions. A day is 23 or 25 hours long when the clocks change. */
export function daysInZone(start: Instant, end: Instant, zone: Zone): number {
  return inZone(end, zone).diff(inZone(start, zone), 'days').days;
}

/** False when the range begins or ends part of the way through the day. */
export function isWholeDayRange(startAt: Instant, endAt: Instant, day: Day, zone: Zone): boolean {
  const startsLate = dayOf(startAt, zone) === day && timeOf(startAt, zone) !== '00:00';
  const endsEarly = dayOf(endAt, zone) === day && timeOf(endAt, zone) !== '23:59';
  return !startsLate && !endsEarly;
}
