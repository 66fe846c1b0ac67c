import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';

export type Typed = Maybe<number | string>;

/** An emptied field counts as zero here; one that was never filled in does not. */
export function checkSegmentHasPurpose(quantity: Typed, nonProductionMinutes: Typed): Verdict {
  const isIdle = [quantity, nonProductionMinutes].every((value) => value != null && Number(value) === 0);

  return !isIdle || 'Segment is neither productive nor has non-production minutes';
}
