import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';
import type { Typed } from '@records/validators/planning-rules';

/** Checks that no coefficient is negative. Zero is allowed. */
export function checkCoefficients(coefficients: Maybe<readonly Typed[]>): Verdict {
  return !coefficients?.some((coefficient) => Number(coefficient) < 0) || 'Coefficients must be positive';
}

/** Checks that the end comes after the start, but only in a saved record. */
export function checkEndAfterStart(record: {
  isNew: boolean;
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
}): Verdict {
  const { isNew, startAt, endAt } = record;

  return isNew || !startAt || !endAt || endAt >= startAt || 'End at should be past the start at time.';
}
