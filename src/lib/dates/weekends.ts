import { type Day, weekdayOf } from './day';

const SUNDAY = 0;
const SATURDAY = 6;

export function isSkippedWeekday(day: Day, skipsSaturdays: boolean, skipsSundays: boolean): boolean {
  const weekday = weekdayOf(day);

  return (skipsSaturdays && weekday === SATURDAY) || (skipsSundays && weekday === SUNDAY);
}

export function isWeekend(day: Day): boolean {
  return isSkippedWeekday(day, true, true);
}
