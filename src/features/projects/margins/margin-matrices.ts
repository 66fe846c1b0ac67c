import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';

const POLL_MS = 10_000;
/** Loads few projects at a time, because each has a large matrix. */
const PAGE = { limit: 2 };

/** Makes the server work out the margins of some projects, and waits for them. */
export class MarginMatrices extends ViewState<{ projectIds: readonly string[] }> {
  override setUp(): void {
    this.watch(
      () => this.props.projectIds.join(','),
      () => this.fetchProjectMarginMatrix.start(this.props.projectIds),
    );
  }

  readonly fetchProjectMarginMatrix = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (projectIds: readonly string[]): Flow {
      // If the connection is lost, only this first pass fails. The later passes try again.
      let pending = yield* this.fetchPending(projectIds);

      yield* poll(this, { every: POLL_MS, isGated: false, until: () => pending.length === 0 }, function* () {
        pending = yield* this.fetchPending(pending);
      });
    },
  );

  /**
   * Creates the matrices that do not exist yet. Returns the ids of the projects whose figures the server is still working out.
   */
  private *fetchPending(projectIds: readonly string[]): Flow<string[]> {
    if (projectIds.length === 0) return [];

    const projects = yield* this.use(QueryAll).perform('project', {
      filter: { id: projectIds.join(',') },
      include: 'project-margin-matrix',
      page: PAGE,
    });

    for (const project of projects.filter((each) => !each.projectMarginMatrix))
      yield* saveValues(
        this.use(Store).create('project-margin-matrix', { project }),
        {},
        { include: 'project' },
      );

    return projects.filter((each) => !each.projectMarginMatrix?.isReady).map(({ id }) => id);
  }

  get validProjectMatrices(): RecordOf<'project-margin-matrix'>[] {
    const store = this.use(Store);
    const projects = compact(this.props.projectIds.map((id) => store.peek('project', id)));

    return compact(projects.map((project) => project.projectMarginMatrix)).filter(({ isReady }) => isReady);
  }
}
