import type { DateTime, DurationLikeObject } from 'luxon';
import type { Maybe } from '../values/presence';
import { inZone, MS_PER_DAY, type Instant } from './instant';
import type { Zone } from './zone';

/** A calendar day as "YYYY-MM-DD". It has no time zone. Compare and sort days as texts. */
export type Day = string;

export const DATE_FORMAT = 'YYYY-MM-DD';

type Period = 'week' | 'month' | 'quarter' | 'year';

// UTC has no daylight saving time, so each of its days has 24 hours.
const parse = (day: Day) => inZone(day, 'utc').startOf('day');
const write = (dateTime: DateTime): Day => dateTime.toISODate() ?? '';

/**
 * Boards calculate with thousands of days, which is much faster in milliseconds. Returns NaN if the text
 * is no day, or has a time, too.
 */
const midnightOf = (day: Day) => (/^\d{4}-\d\d-\d\d$/.test(day) ? Date.parse(day) : Number.NaN);

export function isValidIsoDate(text: Maybe<string>): boolean {
  return text != null && /^\d{4}-\d{2}-\d{2}$/.test(text) && write(parse(text)) === text;
}

/**
 * Returns the text if it is a real day. Use it for a day from the address, where users can type anything:
 * `validDay(screen.startOn) ?? firstDay`.
 */
export function validDay(text: Maybe<string>): Day | undefined {
  return text != null && isValidIsoDate(text) ? text : undefined;
}

/** Returns the day on which a time falls in a zone. For today, use `DateTimeFormatter.today(zone)`. */
export function dayOf(instant: Instant, zone: Zone): Day {
  return write(inZone(instant, zone));
}

export function startOfDay(day: Day, zone: Zone): Date {
  return inZone(day, zone).startOf('day').toJSDate();
}

/** Returns the last millisecond of a day. */
export function endOfDay(day: Day, zone: Zone): Date {
  return inZone(day, zone).endOf('day').toJSDate();
}

export function addDays(day: Day, days: number): Day {
  const ms = midnightOf(day) + days * MS_PER_DAY;

  return Number.isNaN(ms) ? addToDay(day, { days }) : new Date(ms).toISOString().slice(0, 10);
}

export function addToDay(
  day: Day,
  amount: Pick<DurationLikeObject, 'days' | 'weeks' | 'months' | 'years'>,
): Day {
  return write(parse(day).plus(amount));
}

/** Returns 0 for Sunday to 6 for Saturday. */
export function weekdayOf(day: Day): number {
  return parse(day).weekday % 7;
}

/** A week starts on Sunday. */
export function firstDayOf(period: Period, day: Day): Day {
  return period === 'week' ? addDays(day, -weekdayOf(day)) : write(parse(day).startOf(period));
}

export function lastDayOf(period: Period, day: Day): Day {
  return period === 'week' ? addDays(day, 6 - weekdayOf(day)) : write(parse(day).endOf(period));
}

/** Returns how many days `last` is after `first`. Negative if it is before. */
export function daysApart(first: Day, last: Day): number {
  const days = (midnightOf(last) - midnightOf(first)) / MS_PER_DAY;

  return Number.isNaN(days) ? parse(last).diff(parse(first), 'days').days : days;
}

/** Returns all days from the first to the last, including both. If `last` is earlier, returns only the first. */
export function daysBetween(first: Day, last: Day): Day[] {
  const laterDays = Array.from({ length: daysApart(first, last) }, (_, index) => addDays(first, index + 1));
  return [first, ...laterDays];
}
