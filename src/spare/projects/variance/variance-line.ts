import { priceOf, totalImpactOf, type Variance } from '@features/project-results/variance/variance-line';
import type { Maybe } from '@lib/values/presence';
import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';

/** Returns how much the price of an item differs from the base set, for each compared set. */
export function priceVariancesOf({ base, sets }: Variance): number[] {
  return sets.map((set) => priceOf(set) - priceOf(base));
}

export function absolutePriceVariancesOf(variance: Variance): number[] {
  return priceVariancesOf(variance).map(Math.abs);
}

/** Returns whether an item changes the profit in some compared set. */
export function hasAnyImpact(variance: Variance): boolean {
  return variance.sets.some((_, index) => totalImpactOf(variance, index) !== 0);
}

/** Returns "C" for a cost and "R" for revenue. Takes the item's entry in the base set, which may lack the item. */
export function itemTypeAbbr(
  baseEntry: Maybe<CostItemEstimates | PhaseRevenueItemEstimates>,
): 'C' | 'R' | 'UNKNOWN' {
  if (!baseEntry) return 'UNKNOWN';

  return 'project_phase_cost_item_id' in baseEntry ? 'C' : 'R';
}
