import { addDays, type Day, daysApart, weekdayOf } from '@lib/dates/day';
import { isSkippedWeekday } from '@lib/dates/weekends';

export interface Skips {
  skipSaturdays: boolean;
  skipSundays: boolean;
}

/** A move skips one Saturday and one Sunday at most, even if it is weeks long. The server does the same. */
const DAYS_LOOKED_AT = 7;

/**
 * Returns the offset that moves a plan from one day to another. Skipped days on the way are not counted: with both skips, Monday
 * to the Friday before is -1.
 */
export function changeNewDaysOffset(from: Day, to: Day, { skipSaturdays, skipSundays }: Skips): number {
  const calendarOffset = daysApart(from, to);
  const step = Math.sign(calendarOffset);
  const passed = Array.from({ length: Math.min(Math.abs(calendarOffset), DAYS_LOOKED_AT) }, (_, index) =>
    addDays(from, index * step),
  );

  return (
    calendarOffset - step * passed.filter((day) => isSkippedWeekday(day, skipSaturdays, skipSundays)).length
  );
}

/** Returns the day to which an offset moves a plan. It is never a skipped day. */
export function movedDay(from: Day, offset: number, { skipSaturdays, skipSundays }: Skips): Day {
  if (offset === 0) return from;

  const isSkipped = (day: Day) => isSkippedWeekday(day, skipSaturdays, skipSundays);
  const passed = new Set<number>();
  let day = from;

  for (let left = Math.abs(offset); left > 0 || isSkipped(day);) {
    day = addDays(day, Math.sign(offset));
    if (isSkipped(day) && !passed.has(weekdayOf(day))) passed.add(weekdayOf(day));
    else left -= 1;
  }

  return day;
}
