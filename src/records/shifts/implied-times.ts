import { addHours, toDate } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

/** The assumed length of a shift without an end. */
export const USUAL_SHIFT_HOURS = 8;

/** Work often takes longer than planned. If no time card says when it ended, it counts as going on for this long after its end. */
export const LONGEST_DELAY_HOURS = 4;

export interface ImpliedTimes {
  shift_implied_time_card_start_at?: Maybe<string>;
  shift_implied_time_card_end_at?: Maybe<string>;
}

interface Shift {
  impliedTimeCardStartAt: Maybe<Date>;
  meta: ImpliedTimes;
}

/**
 * Returns the start of the time card that follows from the check-in and other events. If the meta value is blank, the events tell
 * no start.
 */
export function impliedStartAt({ meta, impliedTimeCardStartAt }: Shift): Date | null {
  const { shift_implied_time_card_start_at: startAt = impliedTimeCardStartAt } = meta;
  return startAt ? toDate(startAt) : null;
}

export function impliedEndAt(shift: Shift): Date | null {
  const endAt = shift.meta.shift_implied_time_card_end_at;
  if (endAt) return toDate(endAt);

  const startAt = impliedStartAt(shift);
  return startAt && addHours(startAt, USUAL_SHIFT_HOURS);
}
