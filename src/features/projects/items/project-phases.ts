import type { RecordOf } from '@core/store/record-types';
import type { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import type { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';

export type Phase = RecordOf<'project-phase'>;

const ITEMS = 'project-phase-revenue-items';
const COSTS = `${ITEMS}.project-phase-cost-items`;

const TREE_INCLUDES = [
  'project',
  ITEMS,
  `${ITEMS}.project-revenue-classification`,
  `${ITEMS}.project-revenue-item`,
  `${ITEMS}.project-revenue-item.revenue-classification`,
  `${ITEMS}.project-revenue-item.unit-of-measure`,
  COSTS,
  `${COSTS}.cost-code`,
  `${COSTS}.project-resource-classification`,
  `${COSTS}.unit-of-measure`,
  `${COSTS}.project-cost-classification`,
  `${COSTS}.project-cost-classification.parent`,
  `${ITEMS}.project-phase-revenue-item-actuals`,
  `${ITEMS}.project-phase-revenue-item-actuals.project-phase-cost-item-actuals`,
].join(',');

/** Loads a project's phases with their places, and with what is to be included. */
export function loadPhases(queryAll: QueryAll, project: string, include = 'project') {
  return queryAll.perform('project-phase', {
    filter: { project },
    meta: { 'project-phase': 'sequence-index' },
    include,
  });
}

/** Loads a project's phases, with everything in them. */
export function loadPhaseTree(queryAll: QueryAll, project: string) {
  return loadPhases(queryAll, project, TREE_INCLUDES);
}

/** Returns the project's saved phases from the store, in their order. A phase without a position comes last. */
export function heldPhasesOf(store: Store, projectId: string): Phase[] {
  const phases = store
    .peekAll('project-phase')
    .filter((phase) => phase.projectId === projectId && isListed(phase));

  return sortBy(phases, (phase) => phase.sequenceIndex ?? phases.length);
}
