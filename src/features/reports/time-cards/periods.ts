import { addDays, addToDay, type Day, daysApart } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';

export const lastTwoWeeks = (today: Day): DayRange => ({
  startOn: addDays(today, -14),
  endOn: addDays(today, -1),
});

/**
 * Returns the earlier periods with which the last two weeks can be compared. "Previous 14 Days" has only 13 days, because the
 * first and the last day are 13 days apart.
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
