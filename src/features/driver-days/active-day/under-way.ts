import { addHours, hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { CHECK_IN_LEAD_HOURS, earliestCheckInAt } from '@records/shifts/check-in-window';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';

/** For how long after its start a shift may run on until its time card is made. */
const LONGEST_SHIFT_HOURS = 14;

/** For how long a shift without a time card may run late. */
const LONGEST_DELAY_HOURS = 4;

interface Shift {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  isExpectingTimeCard: Maybe<boolean>;
  timeCards: readonly { status: Maybe<string> }[];
}

/** Whether a shift runs, its check-in is open, or its driver has yet to submit the time card that ends it. */
export function isUnderWay(shift: Shift, now: Date): boolean {
  const { startAt, endAt, isExpectingTimeCard, timeCards } = shift;
  if (!startAt || earliestCheckInAt(startAt) > now || timeCards.some(isHandedIn)) return false;

  return isExpectingTimeCard
    ? hoursBetween(startAt, now) < LONGEST_SHIFT_HOURS
    : !!endAt && now < addHours(endAt, LONGEST_DELAY_HOURS);
}

/** Whether a time card is no longer its driver's to finish. */
export const isHandedIn = ({ status }: Shift['timeCards'][number]) => !isEditableStatus(status);

/** The filter that leaves few others. */
export function periodUnderWay(now: Date) {
  return {
    'shift-starts-before': addHours(now, CHECK_IN_LEAD_HOURS).toISOString(),
    'end-at-min': addHours(now, -LONGEST_SHIFT_HOURS).toISOString(),
  };
}
