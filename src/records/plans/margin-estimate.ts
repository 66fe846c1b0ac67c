import { safeDivide } from '@lib/numbers/arithmetic';
import { medianWithoutZeros, sumBy, withoutOutliers } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export interface PricedShift {
  readonly hasTimeCards: Maybe<boolean>;
  readonly totalRevenueAmount: Maybe<number>;
  readonly totalCostAmount: Maybe<number>;
}

export interface MarginEstimate {
  medianRevenue: number | undefined;
  /** A fraction of 1. */
  medianMarginPercent: number | undefined;
  medianMargin: number;
  /** The cost that is assumed for each shift without time cards. */
  estimatedCost: number;
  medianCost: number;
  revenue: number;
  cost: number;
  margin: number;
  /** A number from 0 to 100. */
  marginPercent: number;
}

/** Estimates the margin of some shifts. A shift without time cards counts with the median values of the others. */
export function estimateMargin(shifts: readonly PricedShift[]): MarginEstimate {
  const medianRevenue = typical(shifts.map((shift) => shift.totalRevenueAmount));
  const medianMarginPercent = typical(shifts.flatMap(marginFractionOf));
  const isKnown = medianRevenue !== undefined && medianMarginPercent !== undefined;
  const medianMargin = isKnown ? medianRevenue * medianMarginPercent : 0;
  const estimatedCost = isKnown ? medianRevenue - medianMargin : 0;

  const revenue = sumBy(shifts, (shift) => (shift.hasTimeCards ? shift.totalRevenueAmount : medianRevenue));
  const cost = sumBy(shifts, (shift) => (shift.hasTimeCards ? shift.totalCostAmount : estimatedCost));
  const margin = revenue - cost;
  const marginPercent = safeDivide(margin, revenue) * 100;

  return {
    medianRevenue,
    medianMarginPercent,
    medianMargin,
    estimatedCost,
    medianCost: estimatedCost,
    revenue,
    cost,
    margin,
    marginPercent,
  };
}

function typical(values: readonly Maybe<number>[]): number | undefined {
  return medianWithoutZeros(withoutOutliers(values));
}

function marginFractionOf(shift: PricedShift): number[] {
  const [revenue, cost] = [shift.totalRevenueAmount ?? 0, shift.totalCostAmount ?? 0];

  return revenue > 0 && cost > 0 ? [(revenue - cost) / revenue] : [];
}
