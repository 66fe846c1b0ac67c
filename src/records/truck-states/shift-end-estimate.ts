import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, hoursBetween, wholeMinutesBetween } from '@lib/dates/instant';
import type { HauledShift } from './truck-cycles';

/** The part of a plan that is needed here. It tells how long each step of a truck cycle takes at a certain time. */
export interface PacedPlan {
  getSegmentAttribute(
    time: Date,
    name: 'drivingMinutesPerCycle' | 'materialSiteMinutesPerCycle' | 'productionMinutesPerTruck',
  ): number;
}

/**
 * Returns the whole minutes to the end of a shift. If the end is more than a day away, the date is taken for a typing error, and
 * only its time counts.
 */
export function getAdjustedEndAtDuration(
  { id, timeZoneId }: Pick<HauledShift, 'id' | 'timeZoneId'>,
  from: Date,
  end: Date,
): { duration: number; errors: string[] } {
  const days = Math.floor(hoursBetween(from, end) / 24);
  if (days < 1) return { duration: wholeMinutesBetween(from, end), errors: [] };

  const format = (at: Date) => formatInZone(at, 'DD HH:mm', timeZoneId);

  return {
    duration: wholeMinutesBetween(from, addHours(end, -24 * days)),
    errors: [
      `Shift #${id}: Timecard end at '${format(end)}' is not within the same day as the last transaction time: '${format(from)}'`,
    ],
  };
}
