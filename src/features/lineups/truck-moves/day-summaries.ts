import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { latest } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import type { ViewPlan } from '@records/lineup-view/plan';
import { planZone } from '@records/plans/plan-zone';
import { takesPartInManeuvers } from './plan-with-maneuvers';

const QUERY = { ...SUMMARY_QUERY, sort: 'start-time' };

interface Props {
  plan: ViewPlan;
  branchId: string;
}

/** The plans of one plan's day, as far as trucks can move among them. */
export class DaySummaries extends ViewState<Props> {
  @tracked private accessor held: readonly SummaryPlan[] = [];

  /** Again, it asks only for what has changed or is new. */
  readonly loadSummariesForToday = modelTask(this, function* (): Flow<readonly SummaryPlan[]> {
    const { plan, branchId } = this.props;
    if (!plan.startAt) return [];

    const queryAll = this.use(QueryAll);
    const ids = this.held.map(({ id }) => id).join(',') || undefined;
    const updatedAt = latest(this.held.map((summary) => summary.updatedAt));

    if (ids && updatedAt) {
      const since = new Date(updatedAt.getTime() + 1000).toISOString();
      yield* queryAll.perform(SUMMARY_PLAN, { ...QUERY, filter: { id: ids, updated_at_min: since } });
    }
    const others = yield* queryAll.perform(SUMMARY_PLAN, {
      ...QUERY,
      filter: { broker: branchId, start_on: dayOf(plan.startAt, planZone(plan)), not_id: ids },
    });

    this.held = uniq([...this.held, ...others]);
    return this.held;
  });

  override setUp(): void {
    this.loadSummariesForToday.start();
  }

  get planSummariesForManeuvers(): SummaryPlan[] {
    return this.held.filter((summary) => summary.id === this.props.plan.id || takesPartInManeuvers(summary));
  }
}
