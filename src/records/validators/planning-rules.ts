import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';

type Typed = Maybe<number | string>;

/** An emptied field counts as zero here; one that was never filled in does not. */
export function checkSegmentHasPurpose(quantity: Typed, nonProductionMinutes: Typed): Verdict {
  const isIdle = [quantity, nonProductionMinutes].every((value) => value != null && Number(value) === 0);

  return !isIdle || 'Segment is neither productive nor has non-production minutes';
}

/**
 * Zero is allowed.
 * @public
 */
export function checkCoefficients(coefficients: Maybe<readonly Typed[]>): Verdict {
  return !coefficients?.some((coefficient) => Number(coefficient) < 0) || 'Coefficients must be positive';
}

/**
 * Only once the record has been saved.
 * @public
 */
export function checkEndAfterStart(record: {
  isNew: boolean;
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
}): Verdict {
  const { isNew, startAt, endAt } = record;

  return isNew || !startAt || !endAt || endAt >= startAt || 'End at should be past the start at time.';
}
