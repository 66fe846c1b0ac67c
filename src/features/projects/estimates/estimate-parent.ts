import type { RecordOf } from '@core/store/record-types';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import {
  costAmountOf,
  type CostItemEstimates,
  getProjectPhaseRevenueItemEstimates,
  type PhaseRevenueItemEstimates,
  type RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import { ProjectPhaseRevenueItem } from '@records/project-items/project-phase-revenue-item';
import { ProjectRevenueItem } from '@records/project-items/project-revenue-item';

export type RevenueItem = RecordOf<'project-revenue-item'>;
export type PhaseRevenueItem = RecordOf<'project-phase-revenue-item'>;
export type CostItem = RecordOf<'project-phase-cost-item'>;

export type EstimateParent = RevenueItem | PhaseRevenueItem | CostItem;
export type EstimateKind = 'price-estimate' | 'quantity-estimate';

export function revenueEntryOf(item: RevenueItem, set: Maybe<EstimateSet>): RevenueItemEstimates | undefined {
  return set?.effectiveEstimates.find((entry) => String(entry.project_revenue_item_id) === item.id);
}

export function costEntriesOf(
  items: readonly CostItem[],
  entry: Maybe<PhaseRevenueItemEstimates>,
): CostItemEstimates[] {
  return (entry?.project_phase_cost_item_estimates ?? []).filter((cost) =>
    items.some(({ id }) => id === String(cost.project_phase_cost_item_id)),
  );
}

/** Returns the revenue of a revenue item's whole quantity, including the part that no phase has yet. */
export function revenueOf(entry: Maybe<RevenueItemEstimates>): number {
  return (
    (toNumber(entry?.project_revenue_item_price_estimate_price_per_unit) ?? 0) *
    (entry?.project_revenue_item_quantity_estimate_estimate?.mean ?? 0)
  );
}

export function phaseQuantityOf(entry: Maybe<PhaseRevenueItemEstimates>): Maybe<number> {
  return entry?.project_phase_revenue_item_quantity_estimate_estimate?.mean;
}

export function phaseRevenueOf(entry: Maybe<PhaseRevenueItemEstimates>): number {
  return (
    (toNumber(entry?.project_phase_revenue_item_price_estimate_price_per_unit) ?? 0) *
    (phaseQuantityOf(entry) ?? 0)
  );
}

export function phaseCostOf(entry: Maybe<PhaseRevenueItemEstimates>): number {
  return sumBy(entry?.project_phase_cost_item_estimates ?? [], costAmountOf);
}

/** Returns the item's estimate in a set. If it is missing there, this is the backup set's estimate. */
export function getEffectiveEstimateFor(
  parent: EstimateParent,
  kind: EstimateKind,
  set: Maybe<EstimateSet>,
): Maybe<number> {
  const isPrice = kind === 'price-estimate';

  if (parent instanceof ProjectRevenueItem) {
    const entry = revenueEntryOf(parent, set);

    return isPrice
      ? toNumber(entry?.project_revenue_item_price_estimate_price_per_unit)
      : entry?.project_revenue_item_quantity_estimate_estimate?.mean;
  }

  if (parent instanceof ProjectPhaseRevenueItem)
    return phaseQuantityOf(getProjectPhaseRevenueItemEstimates(parent, set));

  const item = parent.projectPhaseRevenueItem;
  const [entry] = costEntriesOf([parent], item && getProjectPhaseRevenueItemEstimates(item, set));

  return isPrice
    ? entry?.project_phase_cost_item_price_estimate_estimate?.mean
    : entry?.project_phase_cost_item_quantity_estimate_estimate?.mean;
}
