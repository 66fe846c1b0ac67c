import { ratioOf } from '@features/projects/figures/figure-formats';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { costAmountOf, type CostItemEstimates } from '@records/project-estimates/effective-estimates';

interface Actual {
  quantity: Maybe<number>;
  costAmount?: Maybe<number>;
}

interface CostFacts {
  /** The cost entries of the set on show, and of its backup. */
  entries: readonly CostItemEstimates[];
  backupEntries: readonly CostItemEstimates[];
  /** The revenue item's estimated and produced quantity in this phase. Null if it is not known. */
  phaseQuantity: Maybe<number>;
  produced: number | null;
  actuals: readonly Actual[];
}

function estimateOf(entries: readonly CostItemEstimates[]): number | null {
  return entries.length > 0 ? sumBy(entries, costAmountOf) : null;
}

/** How one or more cost items compare with their estimates. A figure without its data is null, not zero. */
export function costFigures({ entries, backupEntries, phaseQuantity, produced, actuals }: CostFacts) {
  const [forecastEstimate, estimate] = [estimateOf(entries), estimateOf(backupEntries)];
  const share = phaseQuantity == null ? 0 : ratioOf(produced, phaseQuantity);
  const [cost, quantity] = [sumBy(actuals, 'costAmount'), sumBy(actuals, 'quantity')];

  return {
    estimate,
    forecastEstimate,
    difference: estimate === null || forecastEstimate === null ? null : forecastEstimate - estimate,
    estimatedCostAmountForActual:
      share === null || forecastEstimate === null ? null : forecastEstimate * share,
    actualCost: actuals.length > 0 ? cost : null,
    revenueItemQuantityPerCostItemQuantity: produced ? ratioOf(produced, quantity) : null,
    costPerRevenueUnit: cost ? ratioOf(cost, produced) : null,
  };
}
