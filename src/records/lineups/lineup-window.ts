import { addDays, type Day } from '@lib/dates/day';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import { padTwoDigits } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';

/** The zone of a customer's lineups. A new customer has not named one yet. */
export function lineupZone(customer: Maybe<{ defaultTimeZoneId: Maybe<string> }>): string | undefined {
  return customer ? (customer.defaultTimeZoneId ?? DEFAULT_TIME_ZONE_ID) : undefined;
}

/** The first and the last minute at which a plan of that day's day or night work can start. */
export function lineupWindow(date: Day, part: DayPart, zone: string): { startAtMin: Date; startAtMax: Date } {
  const { startHour, endHour } = TIMES.find(({ label }) => label === part) ?? TIMES[0];
  const lastDay = endHour > startHour ? date : addDays(date, 1);

  return {
    startAtMin: instantAt(date, `${padTwoDigits(startHour)}:00`, zone),
    startAtMax: instantAt(lastDay, `${padTwoDigits(endHour)}:59`, zone),
  };
}
