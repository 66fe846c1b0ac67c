import { phaseCostOf, phaseQuantityOf } from '@features/projects/estimates/estimate-parent';
import { safeDivide } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';
import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';

export type Estimates = readonly RevenueItemEstimates[];

/** The part of a revenue item that a plan has, in one phase of the project. */
export interface PlanItem {
  readonly quantity: Maybe<number>;
  readonly projectPhaseRevenueItem: {
    readonly projectRevenueItemId: Maybe<string>;
    readonly projectPhaseId: Maybe<string>;
  } | null;
}

export interface Profit {
  revenueAmount: number;
  cost: number;
  profit: number;
  /** A fraction of the revenue. Null if there is no revenue. */
  profitPercentage: number | null;
}

export function estimateOf(item: PlanItem, estimates: Estimates): RevenueItemEstimates | undefined {
  const id = item.projectPhaseRevenueItem?.projectRevenueItemId;
  return estimates.find((estimate) => String(estimate.project_revenue_item_id) === id);
}

export function estimatedQuantityOf(estimate: Maybe<RevenueItemEstimates>): number {
  return estimate?.project_revenue_item_quantity_estimate_estimate?.mean ?? 0;
}

/** Returns the item's profit on the day. Only the costs of its own phase count. */
export function revenueItemProfit(item: PlanItem, estimates: Estimates): Profit | undefined {
  return profitOfItem(item, estimates, { isOwnPhaseOnly: true });
}

/**
 * Returns the profit of several items on a day. If an item's phase has no estimated quantity, the costs of all phases count. Items
 * without an estimate are left out.
 */
export function dayProfit(items: readonly PlanItem[], estimates: Estimates): Profit {
  const profits = compact(items.map((item) => profitOfItem(item, estimates, { isOwnPhaseOnly: false })));

  return profitOf(sumBy(profits, 'revenueAmount'), sumBy(profits, 'cost'));
}

export function profitOf(revenueAmount: number, cost: number): Profit {
  const profit = revenueAmount - cost;

  return { revenueAmount, cost, profit, profitPercentage: revenueAmount ? profit / revenueAmount : null };
}

/** Returns the item's profit on the day. A day with a tenth of the phase's quantity has a tenth of the phase's cost. */
function profitOfItem(
  item: PlanItem,
  estimates: Estimates,
  { isOwnPhaseOnly }: { isOwnPhaseOnly: boolean },
): Profit | undefined {
  const estimate = estimateOf(item, estimates);
  const phases = estimate?.project_phase_revenue_item_estimates ?? [];
  const phaseId = item.projectPhaseRevenueItem?.projectPhaseId;
  const ownPhase = phases.find((phase) => String(phase.project_phase_id) === phaseId);
  const phaseQuantity = phaseQuantityOf(ownPhase);
  const estimatedQuantity = phaseQuantity || estimatedQuantityOf(estimate);
  // Without an estimated quantity, the day's part of the costs is not known. All of its revenue would seem to be profit.
  if (!estimate || !estimatedQuantity) return undefined;

  const price = toNumber(estimate.project_revenue_item_price_estimate_price_per_unit) ?? 0;
  const quantity = item.quantity ?? 0;
  const cost = phaseQuantity || isOwnPhaseOnly ? phaseCostOf(ownPhase) : sumBy(phases, phaseCostOf);

  return profitOf(price * quantity, safeDivide(cost * quantity, estimatedQuantity));
}
