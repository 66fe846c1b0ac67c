import type { Maybe } from '@lib/values/presence';

interface Terms {
  zeroInterceptValue: Maybe<number>;
  zeroInterceptRatio: Maybe<number>;
  adjustmentMin: Maybe<number>;
  adjustmentMax: Maybe<number>;
}

/** Returns the amount that is added to the price of a unit when a cost index has this value. */
export function adjustmentAmount(terms: Terms, pricePerUnit: number, indexValue: Maybe<number>): number {
  const { zeroInterceptValue, zeroInterceptRatio, adjustmentMin: min, adjustmentMax: max } = terms;
  if (indexValue == null || !zeroInterceptValue) return 0;

  const amount = (indexValue / zeroInterceptValue - 1) * (zeroInterceptRatio ?? 0) * pricePerUnit;
  const raised = min == null || amount >= min ? amount : amount > 0 ? min : 0;

  return max != null && raised > max ? max : raised;
}
