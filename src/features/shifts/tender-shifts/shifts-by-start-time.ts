import { sortByDate } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import type { TimedShift } from '../frame/shift';

/** Shifts that start at one local time of day, in the order in which each time first comes. */
export function shiftsByStartTime<Shift extends Omit<TimedShift, 'id'>>(shifts: readonly Shift[]) {
  const groups = groupToMap(shifts, ({ startAt, timeZoneId }) =>
    formatInZone(startAt, 'hh:mma', timeZoneId ?? DEFAULT_TIME_ZONE_ID),
  );

  return [...groups].map(([time, group]) => ({ time, shifts: sortByDate(group, (shift) => shift.startAt) }));
}
