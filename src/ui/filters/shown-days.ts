import { addDays, daysApart, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { FilterHost } from './filter';

interface ShownDays {
  /** The time zone of "today", on which a board begins. */
  timeZoneId: Zone;
  /** How many days it shows unless the address names its last one. */
  count: number;
  most?: number;
}

/** A board's days, from the filters `startOn` and `endOn`. What the address names badly counts as not named. */
export function shownDays(screen: FilterHost, { timeZoneId, count, most = Infinity }: ShownDays): DayRange {
  const startOn = screen.use(DateTimeFormatter).dayOrToday(screen.filterValue('startOn'), timeZoneId);
  const endOn = validDay(screen.filterValue('endOn'));
  const span = endOn && endOn >= startOn ? daysApart(startOn, endOn) : count - 1;

  return { startOn, endOn: addDays(startOn, Math.min(span, most - 1)) };
}
