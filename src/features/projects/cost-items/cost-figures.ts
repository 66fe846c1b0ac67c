import { ratioOf } from '@features/projects/figures/figure-formats';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { costAmountOf, type CostItemEstimates } from '@records/project-estimates/effective-estimates';

interface Actual {
  quantity: Maybe<number>;
  costAmount?: Maybe<number>;
}

interface CostFacts {
  /** The estimates of the chosen set, and those of its backup set. */
  entries: readonly CostItemEstimates[];
  backupEntries: readonly CostItemEstimates[];
  /** The estimated quantity of the revenue item in this phase. Null if it is not known. */
  phaseQuantity: Maybe<number>;
  produced: number | null;
  actuals: readonly Actual[];
}

function estimateOf(entries: readonly CostItemEstimates[]): number | null {
  return entries.length > 0 ? sumBy(entries, costAmountOf) : null;
}

/** Compares cost items with their estimates. A figure is null if its data is missing, because zero would be wrong. */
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
