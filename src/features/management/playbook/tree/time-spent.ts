import { type Day, daysApart } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/**
 * Returns the part of the time that has passed. It is below 0 before the start, and above 1 after the end. Null if a day is
 * missing or both are the same.
 */
export function timeSpent(
  { startOn, endOn }: { startOn: Maybe<Day>; endOn: Maybe<Day> },
  today: Day,
): number | null {
  if (!startOn || !endOn || startOn === endOn) return null;

  return daysApart(startOn, today) / daysApart(startOn, endOn);
}
