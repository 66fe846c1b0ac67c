import { DateTime, IANAZone, type ZoneOffsetOptions } from 'luxon';
import { isPresent, type Maybe } from '../values/presence';
import { remembered } from '../values/remembered';
import type { Zone } from './zone';

const LOCALE = 'en-US';

/** A point in time: a `Date`, an ISO text as the server sends it, or the milliseconds since 1970. */
export type Instant = Date | string | number;

const MS_PER_SECOND = 1000;
export const MS_PER_MINUTE = 60 * MS_PER_SECOND;
export const MS_PER_HOUR = 60 * MS_PER_MINUTE;
export const MS_PER_DAY = 24 * MS_PER_HOUR;
export const MINUTES_PER_DAY = 1440;
export const SECONDS_PER_DAY = 86_400;

export function toDate(instant: Instant): Date {
  return instant instanceof Date ? instant : new Date(instant);
}

export function toMillis(instant: Instant): number {
  return toDate(instant).getTime();
}

export function isValidDate(value: Maybe<Instant>): boolean {
  return isPresent(value) && !Number.isNaN(toMillis(value));
}

const MS_PER_QUARTER_HOUR = 15 * MS_PER_MINUTE;
const quarterOf = (ms: number) => Math.floor(ms / MS_PER_QUARTER_HOUR);

/**
 * Remembers a zone's offsets and short names. Luxon asks `Intl` for them each time, which is the slowest part of using dates.
 * Clocks change only at a full quarter of an hour, so one answer for each quarter is enough.
 */
class RememberedZone extends IANAZone {
  readonly #offsetIn = remembered((quarter: number) => super.offset(quarter * MS_PER_QUARTER_HOUR));
  readonly #nameIn = remembered(
    (quarter: number) =>
      super.offsetName(quarter * MS_PER_QUARTER_HOUR, { format: 'short', locale: LOCALE }) ?? '',
  );

  override offset(ms: number): number {
    return this.#offsetIn(quarterOf(ms));
  }

  override offsetName(ms: number, options: ZoneOffsetOptions): string {
    return options.format === 'short' ? this.#nameIn(quarterOf(ms)) : (super.offsetName(ms, options) ?? '');
  }
}

/** Luxon itself knows zones without a "/", such as "utc". */
const zoneNamed = remembered((name: string) => (/\//.test(name) ? new RememberedZone(name) : name));

/**
 * Converts a time for calculations with days and hours. Use the result only inside a function, and never store it. A text without
 * an offset counts as a time in the zone.
 */
export function inZone(instant: Instant, zone: Zone): DateTime {
  const options = { zone: zoneNamed(zone), locale: LOCALE };
  const parsed =
    typeof instant === 'string' ? DateTime.fromISO(instant.replace(' ', 'T'), options) : undefined;
  return parsed?.isValid ? parsed : DateTime.fromJSDate(toDate(instant), options);
}

export function addMinutes(instant: Instant, minutes: number): Date {
  return new Date(toMillis(instant) + minutes * MS_PER_MINUTE);
}

export function addHours(instant: Instant, hours: number): Date {
  return addMinutes(instant, hours * 60);
}

export function startOfMinute(instant: Instant): Date {
  return new Date(Math.floor(toMillis(instant) / MS_PER_MINUTE) * MS_PER_MINUTE);
}

/** Returns fractions, too. Negative if `end` is earlier. */
export function secondsBetween(start: Instant, end: Instant): number {
  return (toMillis(end) - toMillis(start)) / MS_PER_SECOND;
}

/** Returns fractions, too. Negative if `end` is earlier. */
export function minutesBetween(start: Instant, end: Instant): number {
  return (toMillis(end) - toMillis(start)) / MS_PER_MINUTE;
}

/** Returns fractions, too. Negative if `end` is earlier. */
export function hoursBetween(start: Instant, end: Instant): number {
  return (toMillis(end) - toMillis(start)) / MS_PER_HOUR;
}

/** Leaves out the seconds: 1.9 minutes give 1, and -1.9 give -1. */
export function wholeMinutesBetween(start: Instant, end: Instant): number {
  return Math.trunc(minutesBetween(start, end)) || 0;
}
