import { addDays, type Day, daysApart, daysBetween, weekdayOf } from '@lib/dates/day';
import { roundUpTo } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';

export interface DaysOff {
  skipSaturdays: boolean;
  skipSundays: boolean;
}

const [SUNDAY, SATURDAY] = [0, 6];
/** The longest range that can be planned. A longer one would be a typing mistake in the year or in the quantity. */
export const MOST_DAYS = 366;

function isOff(day: Day, { skipSaturdays, skipSundays }: DaysOff): boolean {
  const weekday = weekdayOf(day);

  return (weekday === SATURDAY && skipSaturdays) || (weekday === SUNDAY && skipSundays);
}

/** Returns the days to plan, from the first to the last, without the days off. */
export function daysToPlan(startDate: Day, endDate: Maybe<Day>, daysOff: DaysOff): Day[] {
  if (!endDate || endDate < startDate || daysApart(startDate, endDate) > MOST_DAYS) return [];

  return daysBetween(startDate, endDate).filter((day) => !isOff(day, daysOff));
}

/**
 * Returns the day on which the rest of an item is done, at this quantity a day. For example, 100 tons at 50 a day, from a Friday
 * and without weekends, end on Tuesday. Undefined if a quantity is missing.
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
