import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, hoursBetween, wholeMinutesBetween } from '@lib/dates/instant';
import type { HauledShift } from './truck-cycles';

/** A plan, as far as it tells the minutes of a round at some time of its day. */
export interface PacedPlan {
  getSegmentAttribute(
    time: Date,
    name: 'drivingMinutesPerCycle' | 'materialSiteMinutesPerCycle' | 'productionMinutesPerTruck',
  ): number;
}

export interface ShiftEndEstimate {
  endTime: Date;
  errors: string[];
  lastMaterialTransactionAt: Date;
  isLastTransactionAsphalt: boolean;
  timeForAsphaltTrip: number;
  shiftEndAt: Date;
}

/** Whole minutes up to the end. An end that is a day or more away is taken for a mistyped date, and moved back by whole days. */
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
