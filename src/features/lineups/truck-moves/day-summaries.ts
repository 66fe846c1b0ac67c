import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { IncrementalLoad } from '@data/polling/incremental-load';
import { workInReach } from '@features/lineups/move-drivers/work-in-reach';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { latest } from '@lib/dates/compare-dates';
import { uniq } from '@lib/lists/uniq';
import type { ViewPlan } from '@records/lineup-view/plan';
import { takesPartInManeuvers } from './plan-with-maneuvers';

const QUERY = { ...SUMMARY_QUERY, sort: 'start-time' };

interface Props {
  plan: ViewPlan;
  branchId: string;
  /** Replaces the filter for the plans of that day. */
  filter?: Readonly<Record<string, unknown>>;
}

/** Loads the plans of one day between which trucks can move. */
export class DaySummaries extends ViewState<Props> {
  @tracked private accessor summaries: readonly SummaryPlan[] = [];

  private readonly incremental = new IncrementalLoad(this);

  readonly loadSummariesForToday = modelTask(this, function* (): Flow<readonly SummaryPlan[]> {
    const { plan, branchId, filter } = this.props;
    const { startOn: day } = plan;
    if (!day) return [];

    const scope = filter ?? { ...workInReach(this, branchId), start_on: day };
    const summaries = yield* this.incremental.load(JSON.stringify(scope), ({ 'updated-at-min': since }) =>
      this.fetch(scope, since ? this.summaries : []),
    );
    // Leaves out plans that were moved to another day.
    this.summaries = filter ? summaries : summaries.filter(({ startOn }) => startOn === day);
    return this.summaries;
  });

  override setUp(): void {
    this.loadSummariesForToday.start();
  }

  /** Loads the plans that are new or have changed since the last load. */
  private *fetch(
    scope: Readonly<Record<string, unknown>>,
    loadedBefore: readonly SummaryPlan[],
  ): Flow<readonly SummaryPlan[]> {
    const queryAll = this.use(QueryAll);
    const ids = loadedBefore.map(({ id }) => id).join(',') || undefined;
    const updatedAt = latest(loadedBefore.map((summary) => summary.updatedAt));

    if (ids && updatedAt) {
      const since = new Date(updatedAt.getTime() + 1000).toISOString();
      yield* queryAll.perform(SUMMARY_PLAN, { ...QUERY, filter: { id: ids, updated_at_min: since } });
    }
    const others = yield* queryAll.perform(SUMMARY_PLAN, {
      ...QUERY,
      filter: { ...scope, not_id: ids },
    });

    return uniq([...loadedBefore, ...others]);
  }

  get planSummariesForManeuvers(): SummaryPlan[] {
    return this.summaries.filter(
      (summary) => summary.id === this.props.plan.id || takesPartInManeuvers(summary),
    );
  }
}
