import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { AllocationDetail } from '@records/cost-codes/cost-code-allocation';

interface Swap {
  sourceId: Maybe<string>;
  targetId: string;
  /** The target takes the whole, whatever share the source had. */
  isAllocatingAll: boolean;
}

/** An allocation's shares once the target cost code has taken the place of the source. */
export function swappedDetails(
  details: readonly AllocationDetail[],
  { sourceId, targetId, isAllocatingAll }: Swap,
): AllocationDetail[] {
  const swapped = details.filter((detail) => [sourceId, targetId].includes(String(detail.cost_code_id)));
  const [first] = swapped;
  const cost_code_id = Number(targetId);

  if (!sourceId || isAllocatingAll || !first) return [{ cost_code_id, percentage: 1 }];

  const merged = { ...first, cost_code_id, percentage: roundTo(sumBy(swapped, 'percentage'), 10) };
  return details.flatMap((detail) => (detail === first ? merged : swapped.includes(detail) ? [] : detail));
}
