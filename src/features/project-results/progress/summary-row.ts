import type { RecordOf } from '@core/store/record-types';
import { phaseCostOf, revenueEntryOf, type RevenueItem } from '@features/projects/estimates/estimate-parent';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export type RevenueActual = RecordOf<'project-phase-revenue-item-actual'>;

export interface SummaryRow {
  id: string;
  revenueItem: RevenueItem;
  /** The estimated revenue, in the chosen estimate set. */
  revenue: number;
  /** Undefined if the item has no entry in that set. */
  costItemEstimateTotal: number | undefined;
  /** The actuals of the chosen days. */
  actualsInRange: readonly RevenueActual[];
  completedQuantity: number;
  costAmount: number;
  totalCompletedQuantity: number;
  totalCostAmount: number;
}

/**
 * Compares an item's estimates with its actual quantities and costs, in the chosen days and in total. Blank figures count as 0.
 */
export function summaryRow(
  revenueItem: RevenueItem,
  selectedEstimateSet: Maybe<EstimateSet>,
  isInRange: (actual: RevenueActual) => boolean,
): SummaryRow {
  const entry = revenueEntryOf(revenueItem, selectedEstimateSet);
  const actuals = revenueItem.projectPhaseRevenueItems.flatMap((item) => item.projectPhaseRevenueItemActuals);
  const actualsInRange = actuals.filter(isInRange);

  return {
    id: revenueItem.id,
    revenueItem,
    revenue:
      (toNumber(entry?.project_revenue_item_price_estimate_price_per_unit) ?? 0) *
      (entry?.project_revenue_item_quantity_estimate_estimate?.mean ?? 0),
    costItemEstimateTotal: entry && sumBy(entry.project_phase_revenue_item_estimates, phaseCostOf),
    actualsInRange,
    completedQuantity: sumBy(actualsInRange, 'quantity'),
    costAmount: sumBy(actualsInRange, 'costAmount'),
    totalCompletedQuantity: sumBy(actuals, 'quantity'),
    totalCostAmount: sumBy(actuals, 'costAmount'),
  };
}

/** Returns the foreman of the plan's first job. */
export function getForemanName(plan: Maybe<RecordOf<'job-production-plan'>>): string | undefined {
  return plan?.jobs[0]?.foremen[0]?.name ?? undefined;
}
