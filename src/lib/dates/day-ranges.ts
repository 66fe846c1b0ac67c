import type { Maybe } from '../values/presence';
import { addDays, type Day, endOfDay, startOfDay, validDay } from './day';
import type { Zone } from './zone';

export interface DayRange {
  startOn: Day;
  endOn: Day;
}

/** The value of a range picker. It has only a start until the user has chosen the end. */
export interface PickedDays {
  start?: Maybe<Day>;
  end?: Maybe<Day>;
}

export type DateRangeName = 'last_two_weeks' | 'last_one_week' | 'yesterday' | 'today';

export interface NamedDateRange extends DayRange {
  name: DateRangeName;
}

export const DEFAULT_NAMED_DATE_RANGE: DateRangeName = 'last_two_weeks';

export function namedDateRanges(today: Day): NamedDateRange[] {
  const yesterday = addDays(today, -1);

  return [
    { name: 'last_two_weeks', startOn: addDays(today, -15), endOn: yesterday },
    { name: 'last_one_week', startOn: addDays(today, -8), endOn: yesterday },
    { name: 'yesterday', startOn: yesterday, endOn: yesterday },
    { name: 'today', startOn: today, endOn: today },
  ];
}

/**
 * Returns the filter for everything that happened in a range of days. For example, `dayBounds('created-at', days, zone)` sets
 * "created-at-min" and "created-at-max". If one end is missing or is no real day, the range is open there.
 */
export function dayBounds(
  key: string,
  { startOn, endOn }: { startOn: Maybe<string>; endOn: Maybe<string> },
  zone: Zone,
): Record<string, string> {
  const [first, last] = [validDay(startOn), validDay(endOn)];
  const dash = key.includes('_') ? '_' : '-';

  return {
    ...(first && { [`${key}${dash}min`]: startOfDay(first, zone).toISOString() }),
    ...(last && { [`${key}${dash}max`]: endOfDay(last, zone).toISOString() }),
  };
}
