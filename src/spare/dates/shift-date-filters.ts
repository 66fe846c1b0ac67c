import { addDays, type Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { Maybe } from '@lib/values/presence';

/** The date filter of a list of shifts. The functions below return its new values: `assign(screen, widenShiftDates(screen))`. */
export interface ShiftDates {
  shiftDateMin: Maybe<Day>;
  shiftDateMax: Maybe<Day>;
}

const DAYS_OF_HISTORY = 30;

export function shiftDatesOf(range: DayRange | undefined): ShiftDates | undefined {
  return range && { shiftDateMin: range.startOn, shiftDateMax: range.endOn };
}

/** Once a driver or a trucker is chosen, a one-day filter opens up to their recent history. */
export function widenShiftDates({ shiftDateMin, shiftDateMax }: ShiftDates): ShiftDates {
  if (!shiftDateMin || shiftDateMin !== shiftDateMax) return { shiftDateMin, shiftDateMax };
  return { shiftDateMin: addDays(shiftDateMin, -DAYS_OF_HISTORY), shiftDateMax };
}

/** Once the driver or the trucker is cleared, the filter goes back to one day. */
export function narrowShiftDates({ shiftDateMax }: ShiftDates): ShiftDates {
  return { shiftDateMin: shiftDateMax, shiftDateMax };
}
