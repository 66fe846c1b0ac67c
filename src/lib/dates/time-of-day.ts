import type { Maybe } from '../values/presence';
import { type Day, dayOf } from './day';
import { hoursBetween, inZone, type Instant, secondsBetween } from './instant';
import type { Zone } from './zone';

/** A time of day as "HH:mm". */
export type TimeOfDay = string;

export const TIME_FORMAT = 'HH:mm';

interface TimeParts {
  year?: number;
  /** From 1 to 12. */
  month?: number;
  day?: number;
  hour?: number;
  minute?: number;
  second?: number;
  millisecond?: number;
}

export function isValidTime(text: Maybe<string>): boolean {
  return text != null && /^([01]\d|2[0-3]):[0-5]\d$/.test(text);
}

export function timeOf(instant: Instant, zone: Zone): TimeOfDay {
  return inZone(instant, zone).toFormat(TIME_FORMAT);
}

/** Returns the moment when the clocks in a zone show this day and time. */
export function instantAt(day: Day, time: TimeOfDay, zone: Zone): Date {
  return inZone(`${day}T${time}`, zone).toJSDate();
}

/** Returns the hours until the clocks in the zone next show `end`. That can be on the next day. */
export function hoursUntil(start: Instant, end: TimeOfDay, zone: Zone): number {
  const endAt = instantAt(dayOf(start, zone), end, zone);
  const hours = hoursBetween(start, endAt);

  return hours > 0 ? hours : hoursBetween(start, addDaysInZone(endAt, 1, zone));
}

/** Changes some parts of a time, such as the hour in the zone, and keeps the others. */
export function buildNewTime(instant: Instant, zone: Zone, parts: TimeParts): Date {
  return inZone(instant, zone).set(parts).toJSDate();
}

/**
 * Returns the moment when the clocks in `newZone` show the same day and time as those in `zone` at `instant`. 9 AM in Chicago gives 9 AM in
 * Denver. Call it when the user chooses another time zone for a time that is typed already.
 */
export function sameTimeIn(newZone: Zone, instant: Instant, zone: Zone): Date {
  return inZone(instant, zone).setZone(newZone, { keepLocalTime: true }).toJSDate();
}

/**
 * Returns how many seconds the zone's clocks move on between two times. From noon to noon that is always 86,400, also
 * when daylight saving time begins.
 */
export function clockSecondsBetween(start: Instant, end: Instant, zone: Zone): number {
  const changed = inZone(end, zone).offset - inZone(start, zone).offset;
  return secondsBetween(start, end) + changed * 60;
}

/** Returns the moment when the zone's clocks have moved on by that many seconds. */
export function addClockSeconds(instant: Instant, seconds: number, zone: Zone): Date {
  const later = inZone(instant, zone).setZone('utc', { keepLocalTime: true }).plus({ seconds });
  return later.setZone(zone, { keepLocalTime: true }).toJSDate();
}

/**
 * Returns all moments when the zone's clocks show the same time. When daylight saving time ends, one hour
 * happens twice, so there are two.
 */
export function repeatedReadings(instant: Instant, zone: Zone): Date[] {
  const readings = inZone(instant, zone).getPossibleOffsets();
  return readings.map((reading) => reading.toJSDate()).toSorted((a, b) => Number(a) - Number(b));
}

/** Returns the same time of day some days later, also if the clocks change in between. */
export function addDaysInZone(instant: Instant, days: number, zone: Zone): Date {
  return inZone(instant, zone).plus({ days }).toJSDate();
}
