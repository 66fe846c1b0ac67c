import { addDays, type Day, daysApart, weekdayOf } from '@lib/dates/day';
import { isSkippedWeekday } from '@lib/dates/weekends';

export interface Skips {
  skipSaturdays: boolean;
  skipSundays: boolean;
}

/** The server passes over each kind of skipped day once, however long the move is. */
const DAYS_LOOKED_AT = 7;

/**
 * The offset that takes a plan from one day to another when skipped days are passed over. With both skips, Monday to the
 * Friday before is -1. The start day counts and the chosen day does not.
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
