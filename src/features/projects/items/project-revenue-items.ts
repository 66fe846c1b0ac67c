import type { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import type { Store } from '@data/store/store';
import { phaseQuantityOf, type RevenueItem } from '@features/projects/estimates/estimate-parent';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { sortProjectRevenueItems } from '@records/project-items/item-order';

const INCLUDES = ['project', 'revenue-classification', 'unit-of-measure'];
export const WITH_PHASES = [...INCLUDES, 'project-phase-revenue-items.project-phase'];

export function loadRevenueItems(queryAll: QueryAll, project: string, include = INCLUDES) {
  return queryAll.perform('project-revenue-item', { filter: { project }, include });
}

/** Returns the project's saved revenue items from the store, sorted by the developer's numbers. */
export function heldRevenueItemsOf(store: Store, projectId: string): RevenueItem[] {
  return sortProjectRevenueItems(
    store.peekAll('project-revenue-item').filter((item) => item.projectId === projectId && isListed(item)),
  );
}

/** Returns how much of a revenue item its phases have. */
export function distributedQuantityOf(entry: Maybe<RevenueItemEstimates>): number {
  return sumBy(entry?.project_phase_revenue_item_estimates ?? [], phaseQuantityOf);
}
