import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';

export type Typed = Maybe<number | string>;

/** A segment needs a quantity or a pause. This only fails if both fields are 0 or were emptied, and not on a new form. */
export function checkSegmentHasPurpose(quantity: Typed, nonProductionMinutes: Typed): Verdict {
  const isIdle = [quantity, nonProductionMinutes].every((value) => value != null && Number(value) === 0);

  return !isIdle || 'Segment is neither productive nor has non-production minutes';
}
