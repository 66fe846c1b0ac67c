import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';

/** An item's estimate in one set. What is missing counts as 0. */
export interface Line {
  quantity: number;
  pricePerUnit: number;
}

/** One item in the base set and in each compared set, with what every difference does to the profit. */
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

/** Normally one entry or none. */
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
 * What changes of a phase's revenue item do to the profit. More of it brings more of the base profit, its costs
 * included. Without a base quantity there is no such rate, so the quantity brings its revenue alone.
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

/** For a cost, only the quantity beyond what the revenue item's own change explains counts, as a loss. */
export function costImpacts(base: Line, set: Line, revenue: { base: Line; set: Line }) {
  const scale = revenue.base.quantity === 0 ? 1 : revenue.set.quantity / revenue.base.quantity;

  return {
    pricePerUnit: -(set.pricePerUnit - base.pricePerUnit) * set.quantity,
    quantity: -(set.quantity - scale * base.quantity) * base.pricePerUnit,
  };
}
