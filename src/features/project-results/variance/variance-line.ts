import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';

/** The estimate of an item in one set. A missing value counts as 0. */
export interface Line {
  quantity: number;
  pricePerUnit: number;
}

/** An item in the base set and in each compared set. The impacts are how much each difference changes the profit. */
export interface Variance {
  name: string;
  base: Line;
  sets: readonly Line[];
  pricePerUnitImpacts: readonly number[];
  quantityImpacts: readonly number[];
}

export const priceOf = ({ quantity, pricePerUnit }: Line) => quantity * pricePerUnit;

export function totalImpactOf(variance: Variance, index: number): number {
  return (variance.pricePerUnitImpacts[index] ?? 0) + (variance.quantityImpacts[index] ?? 0);
}

/** Adds up the entries of an item. Normally there is at most one. */
export function revenueLine(entries: readonly PhaseRevenueItemEstimates[]): Line {
  return {
    quantity: sumBy(entries, (entry) => entry.project_phase_revenue_item_quantity_estimate_estimate?.mean),
    pricePerUnit: sumBy(entries, (entry) =>
      toNumber(entry.project_phase_revenue_item_price_estimate_price_per_unit),
    ),
  };
}

export function costLine(entry: Maybe<CostItemEstimates>): Line {
  return {
    quantity: entry?.project_phase_cost_item_quantity_estimate_estimate?.mean ?? 0,
    pricePerUnit: entry?.project_phase_cost_item_price_estimate_estimate?.mean ?? 0,
  };
}

/**
 * Returns how much the profit changes with the price and with the quantity of a phase's revenue item. A changed quantity has the
 * base set's profit per unit. If the base set has no quantity, only the revenue counts.
 */
export function revenueImpacts(base: Line, set: Line, baseProfit: number) {
  return {
    pricePerUnit: (set.pricePerUnit - base.pricePerUnit) * set.quantity,
    quantity:
      base.quantity === 0
        ? set.quantity * base.pricePerUnit
        : ((set.quantity - base.quantity) * baseProfit) / base.quantity,
  };
}

/**
 * Returns how much a changed cost changes the profit. If the quantity grows only as much as the revenue item's own, that is no
 * loss. Only the rest counts.
 */
export function costImpacts(base: Line, set: Line, revenue: { base: Line; set: Line }) {
  const scale = revenue.base.quantity === 0 ? 1 : revenue.set.quantity / revenue.base.quantity;

  return {
    pricePerUnit: -(set.pricePerUnit - base.pricePerUnit) * set.quantity,
    quantity: -(set.quantity - scale * base.quantity) * base.pricePerUnit,
  };
}
