import { isSameInstant } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';

type ShiftStart = Record<'startAt' | 'startAtMin' | 'startAtMax', Maybe<Date>>;

/** The new start differs from the shift's own and, where the shift has a window, lies within it. */
export function isWorthRescheduling(shift: Maybe<ShiftStart>, newStartAt: Maybe<Date>): boolean {
  if (!newStartAt || isSameInstant(newStartAt, shift?.startAt)) return false;
  if (!shift?.startAtMin || !shift.startAtMax) return true;

  return shift.startAtMin <= newStartAt && newStartAt <= shift.startAtMax;
}
