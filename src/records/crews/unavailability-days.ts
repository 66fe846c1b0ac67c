import type { Owner } from '@core/services/owner';
import { isBefore } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import { hoursBetween } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { type Placed, zoneOf } from '@records/zones/zone-of';

type Format = DateTimeFormatter['formatInPlace'];

/** A missing start or end means that there is no limit on that side. */
interface Period {
  readonly startAt: Maybe<Date>;
  readonly endAt: Maybe<Date>;
}

export function isOnDay({ startAt, endAt }: Period, day: Day, zone: Zone): boolean {
  const hasBegun = !startAt || dayOf(startAt, zone) <= day;
  const isOver = !!endAt && dayOf(endAt, zone) < day;

  return !!(startAt || endAt) && hasBegun && !isOver;
}

export function periodsOnDay<P extends Period>(periods: readonly P[], day: Day, zone: Zone): P[] {
  return periods.filter((period) => isOnDay(period, day, zone));
}

/**
 * Returns the times at which an absence starts or ends within a day. A start at midnight or an end at 11:59 PM does not count.
 */
function timesWithinDay({ startAt, endAt }: Period, day: Day, zone: Zone) {
  const cut = (at: Maybe<Date>, edge: string) =>
    at && dayOf(at, zone) === day && timeOf(at, zone) !== edge ? at : null;

  return { from: cut(startAt, '00:00'), until: cut(endAt, '23:59') };
}

export function isAllDay(period: Period, day: Day, zone: Zone): boolean {
  const { from, until } = timesWithinDay(period, day, zone);

  return !from && !until;
}

/** Returns "from 8:00 AM", "until 1:00 PM" or "8:00 AM - 1:00 PM", or "" without times. */
function describeTimes(from: Maybe<Date>, until: Maybe<Date>, zone: Zone, formatInPlace: Format): string {
  if (from && until) return `${formatInZone(from, 'LT', zone)} - ${formatInPlace(until, 'LT', zone)}`;
  if (from) return `from ${formatInPlace(from, 'LT', zone)}`;

  return until ? `until ${formatInPlace(until, 'LT', zone)}` : '';
}

/** Returns "All day", "From 8:00 AM", "Until 1:00 PM" or "8:00 AM - 1:00 PM". Pass the `formatInPlace` of `DateTimeFormatter`. */
export function timesOnDay(period: Period, day: Day, zone: Zone, formatInPlace: Format): string {
  const { from, until } = timesWithinDay(period, day, zone);

  return capitalize(describeTimes(from, until, zone, formatInPlace)) || 'All day';
}

/** Returns "8:00 AM - 1:00 PM · Dentist". */
export function describeOnDay(
  period: Period & Placed & Pick<Owner, 'use'> & { readonly description: Maybe<string> },
  day: Day,
): string {
  const { formatInPlace } = period.use(DateTimeFormatter);

  return joinPresent([timesOnDay(period, day, zoneOf(period), formatInPlace), period.description], ' · ');
}

/**
 * Sorts the longest absence first, for texts that name only one. Otherwise, a driver who has called in sick would read as away until
 * 9:00 AM, because of a dentist's appointment on the same day.
 */
export function longestFirst<P extends Period>(periods: readonly P[]): P[] {
  return sortByDescending(periods, ({ startAt, endAt }) =>
    startAt && endAt ? hoursBetween(startAt, endAt) : Infinity,
  );
}

/**
 * Returns "away", or "away from 1:00 PM" if somebody can work until then. Otherwise, half a day off would read as a whole one, and
 * they would be replaced for all of the work.
 */
export function awayDuring(work: Period, absence: Period & Pick<Owner, 'use'>, zone: Zone): string {
  const { startAt, endAt } = absence;
  const from = isBefore(work.startAt, startAt) ? startAt : null;
  const until = endAt && isBefore(endAt, work.endAt) && timeOf(endAt, zone) !== '23:59' ? endAt : null;
  const { formatInPlace } = absence.use(DateTimeFormatter);

  return joinPresent(['away', describeTimes(from, until, zone, formatInPlace)]);
}

/** Returns the whole period in words. It names times only if the period does not consist of whole days. */
export function describePeriod(
  period: Period,
  zone: Zone,
  { formatInPlace, formatWhen }: Pick<DateTimeFormatter, 'formatInPlace' | 'formatWhen'>,
): string {
  const [first, last] = [period.startAt, period.endAt].map((at) => at && dayOf(at, zone));
  if (first && first === last) {
    const { from, until } = timesWithinDay(period, first, zone);
    return `${formatWhen(first)}, ${describeTimes(from, until, zone, formatInPlace) || 'all day'}`;
  }

  const end = (at: Maybe<Date>, day: Day) =>
    isAllDay(period, day, zone) ? formatWhen(day) : `${formatWhen(day)} ${formatInPlace(at, 'LT', zone)}`;

  if (first && last) return `${end(period.startAt, first)} to ${end(period.endAt, last)}`;
  if (first) return `From ${end(period.startAt, first)}`;

  return last ? `Until ${end(period.endAt, last)}` : 'No dates';
}
