import type { Detail } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export interface Swap {
  sourceId: Maybe<string>;
  targetId: string;
  /** The target gets 100%, even if the source had a smaller share. */
  isAllocatingAll: boolean;
}

/** Returns an allocation's shares with the target cost code in place of the source. */
export function swappedDetails(
  details: readonly Detail[],
  { sourceId, targetId, isAllocatingAll }: Swap,
): Detail[] {
  const swapped = details.filter(({ costCodeId }) => costCodeId === sourceId || costCodeId === targetId);
  const [first] = swapped;

  if (!sourceId || isAllocatingAll || !first) return [{ costCodeId: targetId, percentage: 1 }];

  const merged = { ...first, costCodeId: targetId, percentage: roundTo(sumBy(swapped, 'percentage'), 10) };
  return details.flatMap((detail) => (detail === first ? merged : swapped.includes(detail) ? [] : detail));
}
