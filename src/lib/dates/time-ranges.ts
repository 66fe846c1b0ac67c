import type { Maybe } from '../values/presence';
import { earliest } from './compare-dates';
import { type Day, dayOf, daysApart } from './day';
import {
  addHours,
  addMinutes,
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

/** What a typed time belongs to. */
export interface TimeContext {
  /** Something that lies near it. */
  near?: Maybe<Date>;
  /** For an end: its start. */
  startAt?: Maybe<Date>;
}

/**
 * The day on which a typed time falls: the one on which it lies nearest to what it belongs to. An end comes after its start. A time
 * that belongs to nothing stays on its day.
 */
export function onItsDay(at: Date, { near, startAt }: TimeContext, zone: Zone): Date {
  if (startAt) return normalizeEndAt(startAt, at, zone);
  if (!near) return at;

  const days = daysApart(dayOf(at, zone), dayOf(near, zone));
  const rest = daysInZone(at, near, zone) - days;
  // After a click on AM or PM it is half a day away, and stays on the day of the other.
  return addDaysInZone(at, Math.abs(rest) > 0.5 ? days + Math.sign(rest) : days, zone);
}

/**
 * What happened at work belongs to the middle of it: of the eleven hours that follow its start or, until they are over and where no
 * start is known, of those up to now. A time that is typed without AM or PM then falls within them. What happened before that work
 * belongs to its start.
 */
export function amidWork(startAt: Maybe<Date>, now: Date): Date {
  if (startAt && startAt > now) return startAt;

  const lately = addHours(now, -11);
  return addHours(earliest([startAt, lately]) ?? lately, 5.5);
}

/** What a new start of planned work lies near. That of the early morning is mostly put off: "2" and "8p" mean later that day. */
export function whenMoved(startAt: Maybe<Date>, zone: Zone): Maybe<Date> {
  return startAt && inZone(startAt, zone).hour < 9 ? addHours(startAt, 3) : startAt;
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
