import { addDays, type Day, daysApart } from '@lib/dates/day';
import { isSkippedWeekday } from '@lib/dates/weekends';

export interface Skips {
  skipSaturdays: boolean;
  skipSundays: boolean;
}

/**
 * How many working days lie between two days. With both skips, Monday to the Friday before is -1. The start day counts
 * and the chosen day does not.
 */
export function changeNewDaysOffset(from: Day, to: Day, { skipSaturdays, skipSundays }: Skips): number {
  const calendarOffset = daysApart(from, to);
  const step = Math.sign(calendarOffset);
  let offset = calendarOffset;

  for (let day = from; day !== to; day = addDays(day, step))
    if (isSkippedWeekday(day, skipSaturdays, skipSundays)) offset -= step;

  return offset;
}
