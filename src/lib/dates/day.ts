import type { DateTime, DurationLikeObject } from 'luxon';
import type { Maybe } from '../values/presence';
import { inZone, MS_PER_DAY, type Instant } from './instant';
import type { Zone } from './zone';

/** A calendar day as "YYYY-MM-DD". It has no zone, and days compare and sort as texts. */
export type Day = string;

export const DATE_FORMAT = 'YYYY-MM-DD';

type Period = 'week' | 'month' | 'quarter' | 'year';

// UTC has no clock changes, so whole days can be counted in it.
const parse = (day: Day) => inZone(day, 'utc').startOf('day');
const write = (dateTime: DateTime): Day => dateTime.toISODate() ?? '';

/** Boards count days by the thousand, which is much quicker in milliseconds. NaN for a text that is more than a day. */
const midnightOf = (day: Day) => (/^\d{4}-\d\d-\d\d$/.test(day) ? Date.parse(day) : Number.NaN);

export function isValidIsoDate(text: Maybe<string>): boolean {
  return text != null && /^\d{4}-\d{2}-\d{2}$/.test(text) && write(parse(text)) === text;
}

/** The text, if it is a real day. An address may hold anything: `validDay(screen.startOn) ?? firstDay`. */
export function validDay(text: Maybe<string>): Day | undefined {
  return text != null && isValidIsoDate(text) ? text : undefined;
}

/** The day on which an instant falls in a zone. Today is `DateTimeFormatter.today(zone)`. */
export function dayOf(instant: Instant, zone: Zone): Day {
  return write(inZone(instant, zone));
}

export function startOfDay(day: Day, zone: Zone): Date {
  return inZone(day, zone).startOf('day').toJSDate();
}

/** The day's last millisecond. */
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

/** 0 for Sunday to 6 for Saturday. */
export function weekdayOf(day: Day): number {
  return parse(day).weekday % 7;
}

/** Weeks run from Sunday to Saturday. */
export function firstDayOf(period: Period, day: Day): Day {
  return period === 'week' ? addDays(day, -weekdayOf(day)) : write(parse(day).startOf(period));
}

export function lastDayOf(period: Period, day: Day): Day {
  return period === 'week' ? addDays(day, 6 - weekdayOf(day)) : write(parse(day).endOf(period));
}

/** How many days `last` lies after `first`; negative when it lies before. */
export function daysApart(first: Day, last: Day): number {
  const days = (midnightOf(last) - midnightOf(first)) / MS_PER_DAY;

  return Number.isNaN(days) ? parse(last).diff(parse(first), 'days').days : days;
}

/** Every day from the first to the last, both included. Always holds the first. */
export function daysBetween(first: Day, last: Day): Day[] {
  const laterDays = Array.from({ length: daysApart(first, last) }, (_, index) => addDays(first, index + 1));
  return [first, ...laterDays];
}
