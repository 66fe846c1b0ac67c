import { clamp } from '../numbers/arithmetic';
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
import { addClockSeconds, addDaysInZone, instantAt, timeOf } from './time-of-day';
import type { Zone } from './zone';

/**
 * Moves an end into the 24 hours after the start. It is for forms in which users type only a time of day. If a night shift should
 * end at 4 AM, it ends at 4 AM also in the night when the clocks change.
 */
export function normalizeEndAt(startAt: Instant, endAt: Instant, zone: Zone): Date {
  const minutes = wholeMinutesBetween(startAt, endAt);

  if (minutes < 0) return addDaysInZone(endAt, Math.ceil(daysInZone(endAt, startAt, zone)), zone);

  const days = daysInZone(startAt, addMinutes(startAt, minutes), zone);
  return days > 1 ? addDaysInZone(endAt, -Math.floor(days), zone) : toDate(endAt);
}

/** A day on which no clocks change. A typed time is read on this day first, and then moved to its own. */
export const ORDINARY_DAY: Day = '2000-07-01';

const SECONDS_PER_HOUR = 3600;

/** Describes the work to which a typed time belongs. */
export interface TimeContext {
  /** The time of something that happens at about the same time. */
  near?: Maybe<Date>;
  /** If the typed time is an end, this is its start. */
  startAt?: Maybe<Date>;
}

/**
 * Moves a typed time to the day that the user means. Example: work starts Monday at 8 PM, and the user types "2:30a".
 * The field then says Tuesday 2:30 AM, because both lie in one night. An end always comes after its start. Without a
 * context, the time stays on its day.
 */
export function onItsDay(at: Date, { near, startAt }: TimeContext, zone: Zone): Date {
  if (startAt) return normalizeEndAt(startAt, at, zone);
  if (!near) return at;

  const days = daysApart(dayOf(at, zone), dayOf(near, zone));
  const hours = hoursBetween(near, addDaysInZone(at, days, zone));
  // Only for work before 5 AM, trucks come on the evening before. A plan at 5 AM that is put off to "10p" starts in the night after.
  const nights = hours >= 17 && inZone(near, zone).hour < 5 ? -1 : hours <= -15 ? 1 : 0;
  return addDaysInZone(at, days + nights, zone);
}

/**
 * Returns the `near` for the time of something that happened at work, such as a ticket. If a user types a time without AM or PM, it
 * then falls in the last eleven hours. For work that began more than 14 hours ago, it falls in the eleven hours after the
 * start. For work that has not begun, it falls near the start. The hours are counted by the clock. Otherwise, "3:15" would mean the
 * afternoon before on the morning after the clocks change.
 *
 * If the work may have no known start, also pass the field's value. Once the user has picked an earlier day, work is by day there, so
 * "2:30" is in the afternoon. But soon after midnight, "11:30" of yesterday belongs to this night's work.
 */
export function amidWork(startAt: Maybe<Date>, now: Date, zone: Zone, value?: Maybe<Date>): Date {
  const isSoonAfterMidnight = inZone(now, zone).hour < 2;
  if (!startAt && !isSoonAfterMidnight && value && value < addHours(now, -12))
    return instantAt(dayOf(value, zone), '08:00', zone);
  if (startAt && startAt > now) return startAt;

  const isOver = startAt && startAt < addHours(now, -14);
  return isOver ? addHours(startAt, 2.5) : addClockSeconds(now, -8.5 * SECONDS_PER_HOUR, zone);
}

/**
 * Returns the context for the correction of something that happened at work. Example: work started Monday at 8 PM, and 11:50 PM is
 * changed to "12:10". The field then says Tuesday 12:10 AM.
 */
export function amidSameWork(at: Date, workStartAt: Date, zone: Zone): TimeContext {
  const startAt = addHours(workStartAt, -6);
  const hours = hoursBetween(workStartAt, normalizeEndAt(startAt, at, zone));

  // Without AM or PM, a time falls in the twelve hours of the work. After a long day, these end an hour after `at`.
  return { near: addHours(workStartAt, clamp(2.5, hours - 8, hours)), startAt };
}

/** Whether the end lies within 24 hours after the start, so that a time of day is enough to describe it. */
export function isWithinDayAfter(startAt: Maybe<Instant>, endAt: Maybe<Instant>): boolean {
  return !!startAt && !!endAt && wholeMinutesBetween(startAt, endAt) <= MINUTES_PER_DAY;
}

/** Returns the end of a range after its start has moved. The end moves, too, unless it was more than 24 hours after the start. */
export function endAfterMove(
  { startAt, endAt }: { startAt: Maybe<Date>; endAt: Maybe<Date> },
  newStartAt: Maybe<Date>,
  zone: Zone,
): Date | null {
  if (!endAt || !newStartAt || (startAt && !isWithinDayAfter(startAt, endAt))) return endAt ?? null;

  return normalizeEndAt(newStartAt, endAt, zone);
}

/** Returns fractions, too. When the clocks change, a day has 23 or 25 hours. */
export function daysInZone(start: Instant, end: Instant, zone: Zone): number {
  return inZone(end, zone).diff(inZone(start, zone), 'days').days;
}

/** Returns the present time. On a later day, returns the same time of day within the 24 hours after the start of the work. */
export function onDayOfWork(now: Date, workStartAt: Maybe<Date>, zone: Zone): Date {
  return workStartAt ? addDaysInZone(now, -Math.trunc(daysInZone(workStartAt, now, zone)), zone) : now;
}

/** Whether a range covers the whole of a day. False if it begins or ends during that day. */
export function isWholeDayRange(startAt: Instant, endAt: Instant, day: Day, zone: Zone): boolean {
  const startsLate = dayOf(startAt, zone) === day && timeOf(startAt, zone) !== '00:00';
  const endsEarly = dayOf(endAt, zone) === day && timeOf(endAt, zone) !== '23:59';
  return !startsLate && !endsEarly;
}
