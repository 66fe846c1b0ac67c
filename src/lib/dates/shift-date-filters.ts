import type { Maybe } from '../values/presence';
import { addDays, type Day } from './day';
import type { DayRange } from './day-ranges';

/** The date filter of shift lists. Each rule answers the new values: `assign(screen, widenShiftDates(screen))`. */
export interface ShiftDates {
  shiftDateMin: Maybe<Day>;
  shiftDateMax: Maybe<Day>;
}

const DAYS_OF_HISTORY = 30;

/** @public */
export function shiftDatesOf(range: DayRange | undefined): ShiftDates | undefined {
  return range && { shiftDateMin: range.startOn, shiftDateMax: range.endOn };
}

/**
 * Once a driver or a trucker is chosen, a one-day filter opens up to their recent history.
 * @public
 */
export function widenShiftDates({ shiftDateMin, shiftDateMax }: ShiftDates): ShiftDates {
  if (!shiftDateMin || shiftDateMin !== shiftDateMax) return { shiftDateMin, shiftDateMax };
  return { shiftDateMin: addDays(shiftDateMin, -DAYS_OF_HISTORY), shiftDateMax };
}

/**
 * Once the driver or the trucker is cleared, the filter goes back to one day.
 * @public
 */
export function narrowShiftDates({ shiftDateMax }: ShiftDates): ShiftDates {
  return { shiftDateMin: shiftDateMax, shiftDateMax };
}
