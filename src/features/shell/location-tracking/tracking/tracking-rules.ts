import { addHours, addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { compact, type Maybe } from '@lib/values/presence';

/** A background period and the continuous mode each last at most this long. */
export const TRACKING_MAX_HOURS = 8;

/** Tracking begins this long before the work, so that dispatch sees who is on the way. */
export const LEAD_MINUTES = 60;

const STATIONARY_AFTER_MINUTES = 15;

export interface ShiftTimes {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
  impliedEndAt: Maybe<Date>;
  timeCards: readonly { status: Maybe<string> }[];
}

/** A shift is over when both its plan and its events say so, or as soon as its time card is handed in. */
export function isShiftActive({ startAt, endAt, impliedEndAt, timeCards }: ShiftTimes, now: Date): boolean {
  if (!startAt || now < addMinutes(startAt, -LEAD_MINUTES)) return false;
  if (timeCards.some(({ status }) => status === 'submitted' || status === 'approved')) return false;

  return compact([endAt, impliedEndAt]).some((end) => now < end);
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
