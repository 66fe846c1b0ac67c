import { addDays, type Day, daysApart, daysBetween, weekdayOf } from '@lib/dates/day';
import { roundUpTo } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';

export interface DaysOff {
  skipSaturdays: boolean;
  skipSundays: boolean;
}

const [SUNDAY, SATURDAY] = [0, 6];
/** A longer run would be a slip: of the year, or of a decimal point. */
export const MOST_DAYS = 366;

function isOff(day: Day, { skipSaturdays, skipSundays }: DaysOff): boolean {
  const weekday = weekdayOf(day);

  return (weekday === SATURDAY && skipSaturdays) || (weekday === SUNDAY && skipSundays);
}

/** Both days count. */
export function daysToPlan(startDate: Day, endDate: Maybe<Day>, daysOff: DaysOff): Day[] {
  if (!endDate || endDate < startDate || daysApart(startDate, endDate) > MOST_DAYS) return [];

  return daysBetween(startDate, endDate).filter((day) => !isOff(day, daysOff));
}

/**
 * When the rest of an item is planned at this much a day: 100 at 50 from a Friday, without the weekend, ends on Tuesday.
 * Nothing when the quantities cannot tell.
 */
export function proposedEndDate(
  startDate: Day,
  { remaining, perDay, ...daysOff }: DaysOff & { remaining: Maybe<number>; perDay: number },
): Day | undefined {
  const count = roundUpTo((remaining ?? 0) / perDay, 1);
  if (!(count > 0 && count <= MOST_DAYS)) return undefined;

  const skipped = daysBetween(startDate, addDays(startDate, count)).filter((day) => isOff(day, daysOff));

  return addDays(startDate, count + skipped.length);
}
