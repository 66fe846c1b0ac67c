import { dayOf } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import type { TimeWindow } from './lineup-show';

interface Starting {
  startAt: Maybe<Date>;
  startTime: Maybe<string>;
}

/**
 * Returns how to query the plans of a window. A plan without a start time is day work, and the server finds it only by its day.
 */
export function plansOfWindow({ startAtMin, startAtMax }: TimeWindow, zone: Zone) {
  const [firstDay, lastDay] = [dayOf(startAtMin, zone), dayOf(startAtMax, zone)];
  const noon = instantAt(firstDay, '12:00', zone);
  const isDay = startAtMin <= noon && noon <= startAtMax;

  return {
    filter: isDay
      ? { 'start-on-min': firstDay, 'start-on-max': lastDay }
      : { 'start-at-min': startAtMin.toISOString(), 'start-at-max': startAtMax.toISOString() },
    has: ({ startAt, startTime }: Starting) =>
      !isDay || !startTime || (!!startAt && startAtMin <= startAt && startAt <= startAtMax),
  };
}
