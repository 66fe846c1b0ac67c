import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { recordLists } from '@data/loading/record-list';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { actualAmountMeta, fetchActualsMeta } from '@records/project-items/actual-amounts';
import type { HasActualAmounts } from '@records/projects/has-actual-amounts';

export type EstimateSet = RecordOf<'project-estimate-set'>;

/** How long an amount is used before it is loaded again. A colleague may have changed it. */
const FRESH_FOR_MS = 5 * 60_000;

const rankOf = ({ isBid, isActual, isPossible }: EstimateSet) =>
  [isBid, isActual, isPossible, true].indexOf(true);

/** Reloads the figures that the server works out for a project, whenever this client saves something that changes them. */
export class ProjectFigures extends Service {
  /** Increased by each save that may change an actual amount. */
  @tracked accessor revision = 0;

  private readonly amountsLoaded = new WeakMap<HasActualAmounts, { revision: number; at: Date }>();

  private readonly setLists = recordLists(this, 'project-estimate-set', (project) => ({
    query: { filter: { project }, include: 'project,backup-estimate-set' },
    holds: (set) => set.projectId === project,
  }));

  /** Returns the project's estimate sets. The bid, the forecast and the best case come first. */
  estimateSetsOf(projectId: Maybe<string>): Loadable<readonly EstimateSet[]> {
    return mapLoadable(this.setLists(projectId), (sets) => sortBy(sets, rankOf));
  }

  /** Loads the estimate sets. The items' estimates need them in the store. */
  loadEstimateSetsOf(projectId: string): Run<readonly EstimateSet[]> {
    return this.setLists(projectId).load();
  }

  /** Call this after a save of an item or an estimate. Actual amounts without a price of their own use the estimated price. */
  estimatesChanged(projectId: Maybe<string>): void {
    this.setLists(projectId).refresh();
    this.actualsChanged();
  }

  actualsChanged(): void {
    this.revision += 1;
  }

  *loadActualAmounts(item: HasActualAmounts): Flow {
    const { revision } = this;
    const at = this.use(Clock).now();
    const last = this.amountsLoaded.get(item);
    const isStale = last ? at.getTime() - last.at.getTime() > FRESH_FOR_MS : false;

    if (isStale || (last?.revision ?? 0) !== revision)
      yield* item.reload({ meta: actualAmountMeta(item.modelName) });
    else yield* fetchActualsMeta(item);

    this.amountsLoaded.set(item, { revision, at: last && !isStale ? last.at : at });
  }
}
