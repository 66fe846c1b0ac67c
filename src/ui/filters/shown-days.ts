import { addDays, daysApart, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { FilterHost } from './filter';

interface ShownDays {
  /** The time zone that decides which day is today. The board begins on that day. */
  timeZoneId: Zone;
  /** The number of days if the address has no last day. */
  count: number;
  most?: number;
}

/** Returns the days of a board, from the filters `startOn` and `endOn`. Values that are no real days are ignored. */
export function shownDays(screen: FilterHost, { timeZoneId, count, most = Infinity }: ShownDays): DayRange {
  const startOn = screen.use(DateTimeFormatter).dayOrToday(screen.filterValue('startOn'), timeZoneId);
  const endOn = validDay(screen.filterValue('endOn'));
  const span = endOn && endOn >= startOn ? daysApart(startOn, endOn) : count - 1;

  return { startOn, endOn: addDays(startOn, Math.min(span, most - 1)) };
}
