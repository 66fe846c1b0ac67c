import { addDays, addToDay, type Day, daysApart } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';

export const lastTwoWeeks = (today: Day): DayRange => ({
  startOn: addDays(today, -14),
  endOn: addDays(today, -1),
});

/** What the last two weeks can be held against. "Previous 14 Days" is as long as the days lie apart, so a day shorter. */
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
