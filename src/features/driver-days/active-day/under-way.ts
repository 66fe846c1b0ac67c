import { addHours, hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { CHECK_IN_LEAD_HOURS, earliestCheckInAt } from '@records/shifts/check-in-window';
import { LONGEST_DELAY_HOURS } from '@records/shifts/implied-times';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';

/** If a time card is expected, the shift counts as going on for this long after its start. */
const LONGEST_SHIFT_HOURS = 14;

interface Shift {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  cancelledAt: Maybe<Date>;
  isExpectingTimeCard: Maybe<boolean>;
  timeCards: readonly { status: Maybe<string> }[];
}

/**
 * Whether the shift is going on, the driver can check in, or the driver still has to submit the time card. A cancelled shift counts
 * until its planned end, because its driver may be at work or on the way.
 */
export function isUnderWay(shift: Shift, now: Date): boolean {
  const { startAt, endAt, cancelledAt, isExpectingTimeCard, timeCards } = shift;
  if (!startAt || earliestCheckInAt(startAt) > now || timeCards.some(isHandedIn)) return false;
  if (cancelledAt) return !!endAt && now < endAt;

  return isExpectingTimeCard
    ? hoursBetween(startAt, now) < LONGEST_SHIFT_HOURS
    : !!endAt && now < addHours(endAt, LONGEST_DELAY_HOURS);
}

/**
 * Whether the driver's page also shows this shift on another day than its own. After midnight, last night's shift stays until some hours
 * after its end, even if its time card was submitted, because the driver may still have to write the time sheet of that night.
 */
export function isShownOnOtherDays(shift: Shift, now: Date): boolean {
  const { endAt, timeCards } = shift;
  const isRecent = !!endAt && now < addHours(endAt, LONGEST_DELAY_HOURS);

  return isUnderWay(shift, now) || (isRecent && timeCards.some(isHandedIn));
}

/** Whether the driver has nothing left to do for a shift. Without a card of their own, they need not say when they have finished. */
export function isFinished(
  { endAt, cancelledAt, isExpectingTimeCard, timeCards }: Shift,
  now: Date,
): boolean {
  const isOver = !isExpectingTimeCard && !!endAt && now >= addHours(endAt, LONGEST_DELAY_HOURS);

  return isOver || !!cancelledAt || timeCards.some(isHandedIn);
}

/** Whether the driver has submitted the time card. */
export const isHandedIn = ({ status }: Shift['timeCards'][number]) => !isEditableStatus(status);

/** Returns a filter that leaves out most other shifts. `isUnderWay` then decides. */
export function periodUnderWay(now: Date) {
  return {
    'shift-starts-before': addHours(now, CHECK_IN_LEAD_HOURS).toISOString(),
    'end-at-min': addHours(now, -LONGEST_SHIFT_HOURS).toISOString(),
  };
}
