import { addDays, addToDay, type Day, daysApart } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';

export const lastTwoWeeks = (today: Day): DayRange => ({
  startOn: addDays(today, -14),
  endOn: addDays(today, -1),
});

/**
 * The periods with which the last two weeks can be compared. "Previous 14 Days" has 13 days, because it is as long as the first
 * and the last day are apart.
 */
export function previousDateRanges({ startOn, endOn }: DayRange): Record<string, DayRange | null> {
  return {
    None: null,
    'Previous 14 Days': {
      startOn: addDays(startOn, -daysApart(startOn, endOn)),
      endOn: addDays(startOn, -1),
    },
    'Year Over Year': {
      startOn: addToDay(startOn, { years: -1 }),
      endOn: addToDay(endOn, { years: -1 }),
    },
  };
}
