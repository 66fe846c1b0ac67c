import type { Maybe } from '../values/presence';
import { type Day, dayOf, daysApart } from './day';
import {
  addHours,
  addMinutes,
  hoursBetween,
  inZone,
  type Instant,
  MINUTES_PER_DAY,
  toDate,
  wholeMinutesBetween,
} from './instant';
import { addDaysInZone, timeOf } from './time-of-day';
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

/** No clocks change on it. A typed time is read on this day before it is brought to its own. */
export const ORDINARY_DAY: Day = '2000-07-01';

/** Describes the work to which a typed time belongs. */
export interface TimeContext {
  /** Something that lies near it. */
  near?: Maybe<Date>;
  /** For an end: its start. */
  startAt?: Maybe<Date>;
}

/**
 * The day on which a typed time falls: that of what it belongs to, unless both lie in one night: on the evening before, up to 7 hours
 * ahead of it, or on the morning after, up to 9 hours later. An end comes after its start. A time that belongs to nothing stays on its day.
 */
export function onItsDay(at: Date, { near, startAt }: TimeContext, zone: Zone): Date {
  if (startAt) return normalizeEndAt(startAt, at, zone);
  if (!near) return at;

  const days = daysApart(dayOf(at, zone), dayOf(near, zone));
  const hours = hoursBetween(near, addDaysInZone(at, days, zone));
  const nights = hours >= 17 ? -1 : hours <= -15 ? 1 : 0;
  return addDaysInZone(at, days + nights, zone);
}

/**
 * Returns the `near` for the time of something that happened at work, such as a ticket. If a user types a time without AM or PM, it
 * then falls in the last eleven hours. For work that began more than 14 hours ago, it falls in the eleven hours after the
 * start. For work that has not begun, it falls near the start.
 */
export function amidWork(startAt: Maybe<Date>, now: Date): Date {
  if (startAt && startAt > now) return startAt;

  const isOver = startAt && startAt < addHours(now, -14);
  return addHours(isOver ? startAt : addHours(now, -11), 5.5);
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
