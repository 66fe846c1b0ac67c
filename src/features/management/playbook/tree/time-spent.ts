import { type Day, daysApart } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/** How much of its time has gone: below 0 before the start, above 1 after the end, and null without two different days. */
export function timeSpent(
  { startOn, endOn }: { startOn: Maybe<Day>; endOn: Maybe<Day> },
  today: Day,
): number | null {
  if (!startOn || !endOn || startOn === endOn) return null;

  return daysApart(startOn, today) / daysApart(startOn, endOn);
}
