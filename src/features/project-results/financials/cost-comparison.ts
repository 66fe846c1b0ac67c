import { safeDivide } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';
import {
  costAmountOf,
  type CostItemEstimates,
  costQuantityOf,
  type RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import { estimatedQuantityOf, type PlanItem } from './estimates';

interface CostActual {
  readonly projectPhaseCostItemId: Maybe<string>;
  readonly quantity: Maybe<number>;
  readonly pricePerUnit: Maybe<number>;
  readonly costAmount: Maybe<number>;
}

export interface CostBasis {
  estimates: readonly CostItemEstimates[];
  actuals: readonly CostActual[];
  /** How much of the estimated quantity was planned for the day, as a fraction. `producedShare` is what was produced. */
  plannedShare: number;
  producedShare: number;
}

/**
 * Returns the estimated quantity, and which shares of it the day has. If the phase has an estimated quantity, that counts, because
 * costs are estimated for a phase.
 */
export function costBasisOf(
  { quantity, projectPhaseRevenueItem }: PlanItem,
  estimate: Maybe<RevenueItemEstimates>,
  produced: number,
): Omit<CostBasis, 'actuals'> & { estimatedQuantity: number } {
  const phase = estimate?.project_phase_revenue_item_estimates.find(
    ({ project_phase_id }) => String(project_phase_id) === projectPhaseRevenueItem?.projectPhaseId,
  );
  const estimatedQuantity =
    phase?.project_phase_revenue_item_quantity_estimate_estimate?.mean ?? estimatedQuantityOf(estimate);

  return {
    estimates: phase?.project_phase_cost_item_estimates ?? [],
    estimatedQuantity,
    plannedShare: safeDivide(quantity, estimatedQuantity),
    producedShare: safeDivide(produced, estimatedQuantity),
  };
}

/** Compares a day's planned costs, the costs that the produced quantity should have had, and the actual costs. */
export function compareCosts(costItemIds: readonly Maybe<string>[], basis: CostBasis) {
  const estimates = basis.estimates.filter((estimate) => costItemIds.includes(idOf(estimate)));
  const actuals = basis.actuals.filter((actual) => costItemIds.includes(actual.projectPhaseCostItemId));
  const [amount, quantity] = [sumBy(estimates, costAmountOf), sumBy(estimates, costQuantityOf)];

  const costQuantityActual = sumBy(actuals, 'quantity');
  const estimatesWithActuals = compact(
    actuals.map((actual) => estimates.find((estimate) => idOf(estimate) === actual.projectPhaseCostItemId)),
  );

  return {
    costAmountPlanned: amount * basis.plannedShare,
    costQuantityPlanned: quantity * basis.plannedShare,
    costAmountExpected: amount * basis.producedShare,
    costQuantityExpected: quantity * basis.producedShare,
    costAmountActual: sumBy(actuals, 'costAmount'),
    costQuantityActual,
    actualPricePerUnit: priceOf(
      sumBy(actuals, (actual) => (actual.pricePerUnit ?? 0) * (actual.quantity ?? 0)),
      costQuantityActual,
    ),
    estimatedPricePerUnit: priceOf(
      sumBy(estimatesWithActuals, costAmountOf),
      sumBy(estimatesWithActuals, costQuantityOf),
    ),
  };
}

function idOf(estimate: CostItemEstimates): string {
  return String(estimate.project_phase_cost_item_id);
}

function priceOf(amount: number, quantity: number): number | null {
  return quantity ? amount / quantity : null;
}
