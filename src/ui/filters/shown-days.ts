import { addDays, type Day, dayOf, daysApart, isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { Clock } from '@platform/clock/clock';
import type { FilterHost } from './filter';

interface ShownDays {
  /** Whose today a board begins with. */
  timeZoneId: string;
  /** How many days it shows unless the address names its last one. */
  count: number;
  most?: number;
}

/** A board's days, from the filters `startOn` and `endOn`. What the address names badly counts as not named. */
export function shownDays(screen: FilterHost, { timeZoneId, count, most = Infinity }: ShownDays): DayRange {
  const dayIn = (name: string): Day | undefined =>
    isValidIsoDate(screen.filterValue(name)) ? screen.filterValue(name) : undefined;

  const startOn = dayIn('startOn') ?? dayOf(screen.use(Clock).now(), timeZoneId);
  const endOn = dayIn('endOn');
  const span = endOn && endOn >= startOn ? daysApart(startOn, endOn) : count - 1;

  return { startOn, endOn: addDays(startOn, Math.min(span, most - 1)) };
}
