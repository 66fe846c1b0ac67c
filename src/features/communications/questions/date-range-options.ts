import { addDays, type Day } from '@lib/dates/day';
import type { DateRangeOption } from '@ui/dates/day-range';

const PRESETS = [
  ['Today', 0],
  ['Last 7 Days', 7],
  ['Last 30 Days', 30],
  ['Last 3 months', 90],
] as const;

/** Returns the choices of dates. Each range ends today. */
export function dateRangeOptions(today: Day): DateRangeOption[] {
  return PRESETS.map(([label, days]) => ({ label, startOn: addDays(today, -days), endOn: today }));
}
