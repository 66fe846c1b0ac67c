import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
  RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import { sortProjectPhaseRevenueItems, sortProjectRevenueItems } from '@records/project-items/item-order';
import {
  costImpacts,
  costLine,
  priceOf,
  revenueImpacts,
  revenueLine,
  totalImpactOf,
  type Variance,
} from './variance-line';

interface ComparedSet {
  readonly effectiveEstimates: readonly RevenueItemEstimates[];
}

/** A row of the key drivers. It can stand for several variances. */
export interface VarianceItem {
  name: string;
  /** The item's phase. For a resource, also its revenue item. */
  context: string;
  variances: readonly Variance[];
}

export interface ResourceItemVariance extends VarianceItem {
  costItems: readonly Variance[];
}

export interface PhaseRevenueItemVariance extends VarianceItem {
  id: string;
  variance: Variance;
  phaseCostItems: readonly Variance[];
  phaseResourceItems: readonly ResourceItemVariance[];
}

export interface PhaseVariance {
  id: string;
  name: string;
  phaseRevenueItems: readonly PhaseRevenueItemVariance[];
  phaseCostItems: readonly Variance[];
  phaseResourceItems: readonly ResourceItemVariance[];
}

/** The estimates of one revenue item in a phase, with its name. */
interface Entry {
  phaseId: string;
  id: string;
  revenueItemName: string;
  estimates: PhaseRevenueItemEstimates;
}

function entriesOf(
  items: readonly RevenueItemEstimates[],
  sort: (entries: readonly PhaseRevenueItemEstimates[]) => readonly PhaseRevenueItemEstimates[],
): Entry[] {
  return sortProjectRevenueItems(items).flatMap((item) =>
    sort(item.project_phase_revenue_item_estimates).map((estimates) => ({
      phaseId: String(estimates.project_phase_id),
      id: String(estimates.project_phase_revenue_item_id),
      revenueItemName: item.project_revenue_item_name,
      estimates,
    })),
  );
}

/** Compares other estimate sets of a project with a base set, phase by phase. */
export function phaseVariances(base: Maybe<ComparedSet>, compared: readonly ComparedSet[]): PhaseVariance[] {
  const sets = [base?.effectiveEstimates ?? [], ...compared.map((set) => set.effectiveEstimates)];
  const [baseEntries = new Map<string, Entry[]>(), ...comparedEntries] = sets.map((items) =>
    groupToMap(entriesOf(items, sortProjectPhaseRevenueItems), ({ id }) => id),
  );
  const byPhase = groupToMap(
    entriesOf(sets.flat(), (entries) => entries),
    ({ phaseId }) => phaseId,
  );

  return [...byPhase].map(([id, entries]) => {
    const inPhase = (found: Maybe<readonly Entry[]>) => (found ?? []).filter(({ phaseId }) => phaseId === id);
    const isInBase = (itemId: string) => inPhase(baseEntries.get(itemId)).length > 0;
    const itemIds = uniq(entries.map((entry) => entry.id));
    const name = entries[0]?.estimates.project_phase_name ?? '';
    const phaseRevenueItems = [
      ...itemIds.filter(isInBase),
      ...itemIds.filter((itemId) => !isInBase(itemId)),
    ].map((itemId) =>
      revenueItemVariance(
        itemId,
        name,
        inPhase(baseEntries.get(itemId))[0],
        comparedEntries.map((set) => inPhase(set.get(itemId)).map(({ estimates }) => estimates)),
      ),
    );

    return {
      id,
      name,
      phaseRevenueItems,
      phaseCostItems: phaseRevenueItems.flatMap((item) => item.phaseCostItems),
      phaseResourceItems: phaseRevenueItems.flatMap((item) => item.phaseResourceItems),
    };
  });
}

function revenueItemVariance(
  id: string,
  phaseName: string,
  baseEntry: Maybe<Entry>,
  comparedEntries: readonly PhaseRevenueItemEstimates[][],
): PhaseRevenueItemVariance {
  const base = revenueLine(compact([baseEntry?.estimates]));
  const sets = comparedEntries.map(revenueLine);

  const baseCosts = baseEntry?.estimates.project_phase_cost_item_estimates ?? [];
  const comparedCosts = comparedEntries.map((entries) =>
    entries.flatMap((entry) => entry.project_phase_cost_item_estimates ?? []),
  );
  const costIds = uniq([...baseCosts, ...comparedCosts.flat()].map(idOf));
  const costs = costIds.map((costId) => {
    const baseCost = baseCosts.find((entry) => idOf(entry) === costId);
    const lines = comparedCosts.map((entries) => costLine(entries.find((entry) => idOf(entry) === costId)));
    const baseLine = costLine(baseCost);
    const impacts = lines.map((set, index) =>
      costImpacts(baseLine, set, { base, set: sets[index] ?? revenueLine([]) }),
    );

    return {
      resource: baseCost?.project_phase_cost_item_resource_classification_name,
      variance: {
        name: baseCost?.project_phase_cost_item_name ?? 'Unknown',
        base: baseLine,
        sets: lines,
        pricePerUnitImpacts: impacts.map(({ pricePerUnit }) => pricePerUnit),
        quantityImpacts: impacts.map(({ quantity }) => quantity),
      } satisfies Variance,
    };
  });

  const baseProfit = priceOf(base) - sumBy(costs, (cost) => priceOf(cost.variance.base));
  const impacts = sets.map((set) => revenueImpacts(base, set, baseProfit));
  const variance: Variance = {
    name: baseEntry?.revenueItemName ?? 'Unknown',
    base,
    sets,
    pricePerUnitImpacts: impacts.map(({ pricePerUnit }) => pricePerUnit),
    quantityImpacts: impacts.map(({ quantity }) => quantity),
  };

  const byResource = groupToMap(
    costs.filter(({ resource }) => resource),
    ({ resource }) => resource ?? '',
  );

  return {
    id,
    name: variance.name,
    context: phaseName,
    variance,
    variances: [variance],
    phaseCostItems: costs.map((cost) => cost.variance),
    phaseResourceItems: [...byResource].map(([name, group]) => {
      const costItems = group.map((cost) => cost.variance);

      return {
        name,
        context: joinPresent([variance.name, phaseName], ' · '),
        costItems,
        variances: costItems,
      };
    }),
  };
}

function idOf(entry: CostItemEstimates): string {
  return String(entry.project_phase_cost_item_id);
}

/** Returns how much more profit a compared set makes than the base set. */
export function profitChange(phases: readonly PhaseVariance[], index: number): number {
  return sumBy(
    phases.flatMap((phase) => phase.phaseRevenueItems),
    (item) => sumBy([item.variance, ...item.phaseCostItems], (variance) => totalImpactOf(variance, index)),
  );
}
