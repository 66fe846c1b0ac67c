import type { RecordOf } from '@core/store/record-types';
import type { QueryAll } from '@data/loading/query-all';
import type { RevenueItem } from '@features/projects/estimates/estimate-parent';
import { estimatedMean } from '@features/projects/estimates/get-estimate';
import { sumBy } from '@lib/numbers/statistics';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';

export type PlanItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

const INCLUDES = [
  'job-production-plan',
  'project-phase-revenue-item',
  'project-phase-revenue-item.project-phase',
  'project-phase-revenue-item.project-revenue-item',
  'project-phase-revenue-item.project-revenue-item.price-estimates',
  'project-phase-revenue-item-actuals',
].join(',');

export function loadPlanItems(queryAll: QueryAll, project: string) {
  return queryAll.perform('job-production-plan-project-phase-revenue-item', {
    filter: { project },
    include: INCLUDES,
  });
}

/** Returns true if the plan is approved. Only then its work counts as planned. */
export function isPlannedWork({ jobProductionPlan }: PlanItem): boolean {
  return APPROVED_STATUSES.has(jobProductionPlan?.status);
}

/** Returns the revenue of the plans, at the forecast price. Without `revenueItem`, all items count. */
export function planRevenueForRevenueItem(
  revenueItem: RevenueItem | undefined,
  planItems: readonly PlanItem[],
): number {
  const itemOf = (item: PlanItem) => item.projectPhaseRevenueItem?.projectRevenueItem;

  return sumBy(
    planItems.filter((item) => !revenueItem || itemOf(item) === revenueItem),
    (item) => (item.quantity ?? 0) * (estimatedMean(itemOf(item), 'price', 'actual') ?? 0),
  );
}
