import { phaseCostOf, phaseRevenueOf } from '@features/projects/estimates/estimate-parent';
import type {
  PhaseRevenueItemEstimates,
  RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import { sortProjectPhaseRevenueItems, sortProjectRevenueItems } from '@records/project-items/item-order';

interface ValuedSet {
  readonly id: string;
  readonly effectiveEstimates: readonly RevenueItemEstimates[];
}

export interface SetTotal {
  estimateSetId: string;
  totalRevenue: number;
  totalCost: number;
  profit: number;
}

/** The totals of a phase or a revenue item in each estimate set, with those of its parts. */
export interface ProfitTotals {
  id: string;
  name: string;
  totals: SetTotal[];
  parts: ProfitTotals[];
}

interface Named {
  id: string;
  name: string;
}

function findOrAddTotals(list: ProfitTotals[], { id, name }: Named): ProfitTotals {
  const found = list.find((each) => each.id === id);
  if (found) return found;

  const added = { id, name, totals: [], parts: [] };
  list.push(added);
  return added;
}

function add({ totals }: ProfitTotals, estimateSetId: string, entry: PhaseRevenueItemEstimates): void {
  const [revenue, cost] = [phaseRevenueOf(entry), phaseCostOf(entry)];
  let total = totals.find((each) => each.estimateSetId === estimateSetId);
  if (!total) totals.push((total = { estimateSetId, totalRevenue: 0, totalCost: 0, profit: 0 }));

  total.totalRevenue += revenue;
  total.totalCost += cost;
  total.profit += revenue - cost;
}

function accumulate(
  sets: readonly ValuedSet[],
  levelsOf: (phase: Named, revenueItem: Named) => readonly [whole: Named, part: Named],
): ProfitTotals[] {
  const list: ProfitTotals[] = [];

  for (const set of sets) {
    for (const item of sortProjectRevenueItems(set.effectiveEstimates)) {
      for (const entry of sortProjectPhaseRevenueItems(item.project_phase_revenue_item_estimates)) {
        const [whole, part] = levelsOf(
          { id: String(entry.project_phase_id), name: entry.project_phase_name },
          { id: String(item.project_revenue_item_id), name: item.project_revenue_item_name },
        );
        const totals = findOrAddTotals(list, whole);

        add(totals, set.id, entry);
        add(findOrAddTotals(totals.parts, part), set.id, entry);
      }
    }
  }

  return list;
}

/** Returns the totals of each phase, with its revenue items. */
export function profitTotalsByEstimateSet(sets: readonly ValuedSet[]): ProfitTotals[] {
  return accumulate(sets, (phase, revenueItem) => [phase, revenueItem]);
}

/** Returns the totals of each revenue item, with its phases. */
export function profitTotalsByRevenueItem(sets: readonly ValuedSet[]): ProfitTotals[] {
  return accumulate(sets, (phase, revenueItem) => [revenueItem, phase]);
}
