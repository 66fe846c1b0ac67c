import { addHours, hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { CHECK_IN_LEAD_HOURS, earliestCheckInAt } from '@records/shifts/check-in-window';

/** For how long after its start a shift may run on until its time card is made. */
const LONGEST_SHIFT_HOURS = 14;

interface Shift {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  isExpectingTimeCard: Maybe<boolean>;
  idsOf: (relation: 'timeCards') => readonly Maybe<string>[];
}

/** Whether a shift runs, or its check-in is open. */
export function isUnderWay(shift: Shift, now: Date): boolean {
  const { startAt, endAt, isExpectingTimeCard } = shift;
  if (!startAt || earliestCheckInAt(startAt) > now || shift.idsOf('timeCards').some(Boolean)) return false;

  return isExpectingTimeCard ? hoursBetween(startAt, now) < LONGEST_SHIFT_HOURS : !!endAt && now < endAt;
}

/** The filter that leaves few others. */
export function periodUnderWay(now: Date) {
  return {
    'shift-starts-before': addHours(now, CHECK_IN_LEAD_HOURS).toISOString(),
    'end-at-min': addHours(now, -LONGEST_SHIFT_HOURS).toISOString(),
  };
}
