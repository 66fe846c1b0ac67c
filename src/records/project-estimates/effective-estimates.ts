// The estimates of an estimate set for each item of a project. If the set lacks one, the server has filled it in from the backup
// set.
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import type { Estimate } from './project-estimate';

type Id = string | number;

export interface CostItemEstimates {
  project_phase_cost_item_id: Id;
  project_phase_cost_item_name: string;
  project_phase_cost_item_resource_classification_name?: string | null;
  project_phase_cost_item_price_estimate_estimate: Estimate | null;
  project_phase_cost_item_quantity_estimate_estimate: Estimate | null;
}

export interface PhaseRevenueItemEstimates {
  project_phase_revenue_item_id: Id;
  project_phase_id: Id;
  project_phase_name: string;
  project_phase_sequence_index: number;
  project_phase_revenue_item_quantity_estimate_estimate: Estimate | null;
  project_phase_revenue_item_price_estimate_price_per_unit: Numeric | null;
  /** Missing if the set has no costs for the item. */
  project_phase_cost_item_estimates?: readonly CostItemEstimates[] | null;
}

export interface RevenueItemEstimates {
  project_revenue_item_id: Id;
  project_revenue_item_name: string;
  project_revenue_item_external_developer_revenue_item_id: string | null;
  project_revenue_item_quantity_estimate_estimate: Estimate | null;
  project_revenue_item_price_estimate_price_per_unit: Numeric | null;
  project_phase_revenue_item_estimates: readonly PhaseRevenueItemEstimates[];
}

export function getProjectPhaseRevenueItemEstimates(
  item: { id: string; projectRevenueItemId: Maybe<string> },
  estimateSet: Maybe<{ effectiveEstimates: Maybe<readonly RevenueItemEstimates[]> }>,
): PhaseRevenueItemEstimates | undefined {
  return estimateSet?.effectiveEstimates
    ?.find((entry) => String(entry.project_revenue_item_id) === item.projectRevenueItemId)
    ?.project_phase_revenue_item_estimates.find(
      (entry) => String(entry.project_phase_revenue_item_id) === item.id,
    );
}

export function costQuantityOf(estimate: CostItemEstimates): number {
  return estimate.project_phase_cost_item_quantity_estimate_estimate?.mean ?? 0;
}

export function costAmountOf(estimate: CostItemEstimates): number {
  return (estimate.project_phase_cost_item_price_estimate_estimate?.mean ?? 0) * costQuantityOf(estimate);
}
