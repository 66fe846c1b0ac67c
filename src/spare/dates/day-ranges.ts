import { addDays, type Day } from '@lib/dates/day';
import type { DayRange, PickedDays } from '@lib/dates/day-ranges';
import { isPresent, type Maybe } from '@lib/values/presence';

/** Returns undefined for a blank day. `assign(screen, singleDayRange(day, 1))` then changes nothing. */
export function singleDayRange(day: Maybe<Day>, offsetDays = 0): DayRange | undefined {
  if (!isPresent(day)) return undefined;

  const shifted = addDays(day, offsetDays);
  return { startOn: shifted, endOn: shifted };
}

/** Returns undefined until the user has chosen both ends. */
export function pickedDayRange({ start, end }: PickedDays): DayRange | undefined {
  return isPresent(start) && isPresent(end) ? { startOn: start, endOn: end } : undefined;
}
