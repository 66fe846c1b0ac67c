import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type {
  CostItemEstimates,
  PhaseRevenueItemEstimates,
  RevenueItemEstimates,
} from '@records/project-estimates/effective-estimates';
import type { Estimate } from '@records/project-estimates/project-estimate';

type Kind = 'price-estimates' | 'quantity-estimates';

/** Returns an item's estimate in a set. If it has none, looks in the set's backups. */
function estimateOf(item: Row | undefined, kind: Kind, set: Row | undefined): Row | undefined {
  const tried = new Set<Row>();

  for (let next = set; next && !tried.has(next); next = next.one('backup-estimate-set')) {
    const estimate = item?.many(kind).find((row) => row.one('project-estimate-set') === next);
    if (estimate) return estimate;

    tried.add(next);
  }

  return undefined;
}

function valueOf(item: Row | undefined, kind: Kind, set: Row | undefined): Estimate | null {
  return (estimateOf(item, kind, set)?.get('estimate') as Estimate | undefined) ?? null;
}

export function meanOf(item: Row | undefined, kind: Kind, set: Row | undefined): number {
  return valueOf(item, kind, set)?.mean ?? 0;
}

export function revenuePriceOf(revenueItem: Row | undefined, set: Row | undefined): number | null {
  return estimateOf(revenueItem, 'price-estimates', set)?.number('price-per-unit-effective') ?? null;
}

/** Returns all phases of the phase's project, in their order. */
export function phasesInOrder(phase: Row): Row[] {
  return phase.many('project.project-phases').toSorted((a, b) => a.number('sequence') - b.number('sequence'));
}

export const sequenceIndexOf = (phase: Row) => phasesInOrder(phase).indexOf(phase);

function effectivePriceOf(estimate: Row): unknown {
  if (estimate.text('kind') !== 'cost_multiplier') return estimate.get('price-per-unit-explicit');

  const set = estimate.one('project-estimate-set');
  const quantity = meanOf(estimate.one('project-revenue-item'), 'quantity-estimates', set);
  const cost = sumBy(
    estimate.many('project-revenue-item.project-phase-revenue-items.project-phase-cost-items'),
    (item) => meanOf(item, 'price-estimates', set) * meanOf(item, 'quantity-estimates', set),
  );

  return quantity > 0 ? roundTo((cost / quantity) * estimate.number('cost-multiplier'), 2) : null;
}

const costItemEntry = (item: Row, set: Row): CostItemEstimates => ({
  project_phase_cost_item_id: Number(item.id),
  project_phase_cost_item_name: item.one('project-cost-classification')?.text('name') ?? '',
  project_phase_cost_item_resource_classification_name:
    item.one('project-resource-classification')?.text('name') ?? null,
  project_phase_cost_item_price_estimate_estimate: valueOf(item, 'price-estimates', set),
  project_phase_cost_item_quantity_estimate_estimate: valueOf(item, 'quantity-estimates', set),
});

const phaseItemEntry = (item: Row, phase: Row, set: Row): PhaseRevenueItemEstimates => ({
  project_phase_revenue_item_id: Number(item.id),
  project_phase_id: Number(phase.id),
  project_phase_name: phase.text('name'),
  project_phase_sequence_index: sequenceIndexOf(phase),
  project_phase_revenue_item_quantity_estimate_estimate: valueOf(item, 'quantity-estimates', set),
  project_phase_revenue_item_price_estimate_price_per_unit: revenuePriceOf(
    item.one('project-revenue-item'),
    set,
  ),
  project_phase_cost_item_estimates: item
    .many('project-phase-cost-items')
    .map((cost) => costItemEntry(cost, set)),
});

const revenueItemEntry = (item: Row, set: Row): RevenueItemEstimates => ({
  project_revenue_item_id: Number(item.id),
  project_revenue_item_name: item.text('description'),
  project_revenue_item_external_developer_revenue_item_id:
    item.text('external-developer-revenue-item-id') || null,
  project_revenue_item_quantity_estimate_estimate: valueOf(item, 'quantity-estimates', set),
  project_revenue_item_price_estimate_price_per_unit: revenuePriceOf(item, set),
  project_phase_revenue_item_estimates: item
    .many('project-phase-revenue-items')
    .flatMap((share) => share.many('project-phase').map((phase) => phaseItemEntry(share, phase, set))),
});

export const estimateSets = resource('project-estimate-sets', {
  required: ['project', 'name'],
  computed: {
    'is-bid': (set) => set.one('project.bid-estimate-set') === set,
    'is-actual': (set) => set.one('project.actual-estimate-set') === set,
    'is-possible': (set) => set.one('project.possible-estimate-set') === set,
    'effective-estimates': (set) =>
      set.many('project.revenue-items').map((item) => revenueItemEntry(item, set)),
  },
});

export const revenuePriceEstimates = resource('project-revenue-item-price-estimates', {
  computed: { 'price-per-unit-effective': effectivePriceOf },
});
