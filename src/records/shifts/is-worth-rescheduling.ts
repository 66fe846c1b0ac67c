import { isSameInstant } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';

type ShiftStart = Record<'startAt' | 'startAtMin' | 'startAtMax', Maybe<Date>>;

/**
 * Whether a shift should move to a new start. It must be another time than now, and lie within the shift's window if it has one.
 */
export function isWorthRescheduling(shift: Maybe<ShiftStart>, newStartAt: Maybe<Date>): boolean {
  if (!newStartAt || isSameInstant(newStartAt, shift?.startAt)) return false;
  if (!shift?.startAtMin || !shift.startAtMax) return true;

  return shift.startAtMin <= newStartAt && newStartAt <= shift.startAtMax;
}
