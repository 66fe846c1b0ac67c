import { sortByDate } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { zoneOf, type Placed } from '@records/zones/zone-of';
import type { TimedShift } from '../frame/shift';

/** Groups shifts by their local start time. The groups keep the order in which the times first occur. */
export function shiftsByStartTime<Shift extends Placed & Pick<TimedShift, 'startAt'>>(
  shifts: readonly Shift[],
) {
  const groups = groupToMap(shifts, (shift) => formatInZone(shift.startAt, 'hh:mma', zoneOf(shift)));

  return [...groups].map(([time, group]) => ({ time, shifts: sortByDate(group, (shift) => shift.startAt) }));
}
