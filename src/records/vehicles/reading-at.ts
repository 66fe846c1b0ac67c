import { isValidIsoDate } from '@lib/dates/day';
import { instantAt, isValidTime } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { type Placed, zoneOf } from '../zones/zone-of';

/** The day, and the time as "HH:mm", at which somebody read an odometer or a fuel gauge. */
interface TimedReading {
  readingOn?: Maybe<string>;
  readingTime?: Maybe<string>;
}

/** Returns the time of a reading in the time zone of its driver day. Undefined until the day and the time are entered. */
export function readingAtOf(reading: TimedReading & Placed, driverDay?: Maybe<Placed>): Date | undefined {
  const { readingOn, readingTime } = reading;
  if (!readingOn || !readingTime || !isValidIsoDate(readingOn) || !isValidTime(readingTime)) return undefined;

  return instantAt(readingOn, readingTime, zoneOf(driverDay ?? reading));
}
