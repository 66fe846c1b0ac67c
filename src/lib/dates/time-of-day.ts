import type { Maybe } from '../values/presence';
import { type Day, dayOf } from './day';
import { hoursBetween, inZone, type Instant, secondsBetween } from './instant';
import type { Zone } from './zone';

/** A reading of the clock as "HH:mm". */
export type TimeOfDay = string;

export const TIME_FORMAT = 'HH:mm';

interface TimeParts {
  year?: number;
  /** 1 to 12. */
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

/** The instant at which the zone's clocks show that day and time. */
export function instantAt(day: Day, time: TimeOfDay, zone: Zone): Date {
  return inZone(`${day}T${time}`, zone).toJSDate();
}

/** The hours that pass until the zone's clocks next show `end`, which may be on the following day. */
export function hoursUntil(start: Instant, end: TimeOfDay, zone: Zone): number {
  const endAt = instantAt(dayOf(start, zone), end, zone);
  const hours = hoursBetween(start, endAt);

  return hours > 0 ? hours : hoursBetween(start, addDaysInZone(endAt, 1, zone));
}

/** Changes some parts of an instant as the zone's clocks show it, and keeps the others. */
export function buildNewTime(instant: Instant, zone: Zone, parts: TimeParts): Date {
  return inZone(instant, zone).set(parts).toJSDate();
}

/** The seconds by which the zone's clocks move on from one instant to another. A day has 86,400, also when they change. */
export function clockSecondsBetween(start: Instant, end: Instant, zone: Zone): number {
  const changed = inZone(end, zone).offset - inZone(start, zone).offset;
  return secondsBetween(start, end) + changed * 60;
}

/** The instant at which the zone's clocks have moved on by that much. */
export function addClockSeconds(instant: Instant, seconds: number, zone: Zone): Date {
  const later = inZone(instant, zone).setZone('utc', { keepLocalTime: true }).plus({ seconds });
  return later.setZone(zone, { keepLocalTime: true }).toJSDate();
}

/** The instants at which the zone's clocks show the same as at this one: two in the hour that they repeat, else one. */
export function repeatedReadings(instant: Instant, zone: Zone): Date[] {
  const readings = inZone(instant, zone).getPossibleOffsets();
  return readings.map((reading) => reading.toJSDate()).toSorted((a, b) => Number(a) - Number(b));
}

/** The same time of day some days later, also across a clock change. */
export function addDaysInZone(instant: Instant, days: number, zone: Zone): Date {
  return inZone(instant, zone).plus({ days }).toJSDate();
}
