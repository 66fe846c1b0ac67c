import type { PhaseRevenueItem, RevenueItem } from '@features/projects/estimates/estimate-parent';
import { estimatedMean, type Preference } from '@features/projects/estimates/get-estimate';
import { ratioOf } from '@features/projects/figures/figure-formats';
import type { Day } from '@lib/dates/day';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export type PlannedItem = PhaseRevenueItem['jobProductionPlanProjectPhaseRevenueItems'][number];

const MOST_PROGRESS_PERCENT = 110;

/** Returns the revenue of an item's phases. A phase without a quantity counts as zero. */
function revenueItemAmountEstimate(item: RevenueItem, preference: Preference, isStrict: boolean): number {
  const price = estimatedMean(item, 'price', preference, isStrict) ?? 0;

  return sumBy(
    item.projectPhaseRevenueItems,
    (share) => price * (estimatedMean(share, 'quantity', preference, isStrict) ?? 0),
  );
}

/** Returns how much of a revenue item its phases have. The revenue above counts only that quantity. */
function quantityInPhases(item: RevenueItem, preference: Preference, isStrict: boolean): number {
  return sumBy(
    item.projectPhaseRevenueItems,
    (share) => estimatedMean(share, 'quantity', preference, isStrict) ?? 0,
  );
}

function plannedItemsOf(item: RevenueItem): PlannedItem[] {
  return item.projectPhaseRevenueItems
    .flatMap((share) => share.jobProductionPlanProjectPhaseRevenueItems)
    .filter((planned) => !planned.isNew);
}

/** Returns the plans' parts of a revenue item on the given days. */
export function plannedItemsOn(item: RevenueItem, days: readonly Day[]): PlannedItem[] {
  return plannedItemsOf(item).filter(({ jobProductionPlan: plan }) => days.includes(plan?.startOn ?? ''));
}

const isStanding = ({ jobProductionPlan: plan }: PlannedItem) => !plan?.isPlanCancelledOrAbandoned;

function difference(a: Maybe<number>, b: Maybe<number>): number | null {
  return a == null || b == null ? null : a - b;
}

function percentOf(amount: number, whole: number): number | null {
  const ratio = ratioOf(amount, whole);

  return ratio === null ? null : Math.round(ratio * 100);
}

function capped(percent: number | null): number | null {
  return percent === null ? null : Math.min(percent, MOST_PROGRESS_PERCENT);
}

/** Returns how much of a revenue item is planned on the visible days, and how much is done. */
export function planningQuantities(item: RevenueItem, days: readonly Day[]) {
  const actuals = item.projectPhaseRevenueItems.flatMap((share) => share.projectPhaseRevenueItemActuals);

  return {
    hasRevenueItemActuals: actuals.length > 0,
    completedQuantity: sumBy(actuals, 'quantity'),
    totalPlannedQuantity: sumBy(plannedItemsOn(item, days).filter(isStanding), 'quantity'),
    /** Counts the plans of all days, not only of the visible ones. */
    quantityOfAllPlans: sumBy(plannedItemsOf(item).filter(isStanding), 'quantity'),
  };
}

/** Compares these quantities with the estimates, which must be loaded. */
export function planningFigures(item: RevenueItem, days: readonly Day[]) {
  const { completedQuantity, totalPlannedQuantity } = planningQuantities(item, days);
  const bidPrice = estimatedMean(item, 'price', 'bid', true);

  const completedAmount = item.actualRevenueAmount ?? 0;
  const totalPlannedAmount = totalPlannedQuantity * Math.max(bidPrice ?? 0, 0);

  const totalQuantityEstimate = estimatedMean(item, 'quantity', 'bid', true);
  const forecastQuantityEstimate = estimatedMean(item, 'quantity', 'actual');
  const totalAmountEstimate = revenueItemAmountEstimate(item, 'bid', true);
  const forecastAmountEstimate = revenueItemAmountEstimate(item, 'actual', false);
  const progress = percentOf(totalPlannedAmount, forecastAmountEstimate);
  const completedProgress = percentOf(completedAmount, forecastAmountEstimate);
  const remainingAmount = forecastAmountEstimate - completedAmount;

  return {
    /** False for work of a change order, which was never bid. Its `totalPlannedAmount` is 0 whatever is planned. */
    hasBidPrice: bidPrice !== null,
    completedAmount,
    totalPlannedAmount,
    totalQuantityEstimate,
    forecastQuantityEstimate,
    totalQuantityInPhases: quantityInPhases(item, 'bid', true),
    forecastQuantityInPhases: quantityInPhases(item, 'actual', false),
    totalAmountEstimate,
    forecastAmountEstimate,
    diffQuantity: difference(forecastQuantityEstimate, totalQuantityEstimate),
    diffPrice: forecastAmountEstimate - totalAmountEstimate,
    /** In percent, like the figures below. Null if the item has no revenue. */
    progress: capped(progress),
    completedProgress,
    /** The length of a bar for `completedProgress`. */
    completedProgressWidth: capped(completedProgress),
    remainingAmount,
    remainingQuantity: difference(forecastQuantityEstimate, completedQuantity),
    remainingProgress: percentOf(remainingAmount, forecastAmountEstimate),
  };
}
