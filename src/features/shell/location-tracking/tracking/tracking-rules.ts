import { addHours, addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { compact, type Maybe } from '@lib/values/presence';
import { LONGEST_DELAY_HOURS } from '@records/shifts/implied-times';

/** A background period and the continuous mode each last at most this long. */
export const TRACKING_MAX_HOURS = 8;

/** Tracking begins this long before the work, so that dispatch sees who is on the way. */
export const LEAD_MINUTES = 60;

const STATIONARY_AFTER_MINUTES = 15;

export interface ShiftTimes {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  /** Blank until the driver has checked in. */
  impliedStartAt: Maybe<Date>;
  impliedEndAt: Maybe<Date>;
  timeCards: readonly { status: Maybe<string> }[];
}

/**
 * A shift is over when both its plan and its events say so, or as soon as its time card is handed in. A driver who has checked in may
 * still be hauling after that, so without a time card the shift is over some hours later.
 */
export function isShiftActive(shift: ShiftTimes, now: Date): boolean {
  const { startAt, endAt, impliedStartAt, impliedEndAt, timeCards } = shift;
  if (!startAt || now < addMinutes(startAt, -LEAD_MINUTES)) return false;
  if (timeCards.some(({ status }) => status === 'submitted' || status === 'approved')) return false;

  const delay = impliedStartAt ? LONGEST_DELAY_HOURS : 0;
  return compact([endAt, impliedEndAt]).some((end) => now < addHours(end, delay));
}

export function turnsOffAt(startedAt: Date | null): Date | null {
  return startedAt && addHours(startedAt, TRACKING_MAX_HOURS);
}

export function hasEnteredStationaryMode(
  { isMoving, isMovingChangedAt }: { isMoving: boolean | null; isMovingChangedAt: Date | null },
  now: Date,
): boolean {
  if (isMoving !== false || !isMovingChangedAt) return false;

  return wholeMinutesBetween(isMovingChangedAt, now) > STATIONARY_AFTER_MINUTES;
}
