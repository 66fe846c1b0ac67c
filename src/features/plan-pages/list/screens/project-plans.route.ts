import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { groupToMap } from '@lib/lists/group-by';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import type { PlanListDay } from '../plan-list';

const ROWS_PER_STEP = 20;

/** A project's plans from today on, or of today alone. */
export class ProjectPlansRoute extends Route {
  @tracked accessor rowLimit = ROWS_PER_STEP;

  readonly isOfToday = this.routeName.includes('.today');

  override modelTask = modelTask(this, function* (): Flow<PlanListDay[]> {
    const queryAll = this.use(QueryAll);
    // The day is that of the place, whose zone must be known.
    yield* this.enclosing(OrganizationRoute).modelTask.wait();
    const today = this.use(NavHierarchy).today;
    const filter = {
      project: this.param('project_id'),
      [this.isOfToday ? 'start_on' : 'start_on_min']: today,
    };

    const plans = yield* queryAll.perform(SUMMARY_PLAN, {
      ...SUMMARY_QUERY,
      filter,
      sort: 'start-on,-start-time,id',
    });
    if (plans.length > 0)
      yield* queryAll.perform(SUMMARY_PLAN, {
        filter,
        meta: SummaryPlan.asyncMeta,
        expectedCount: plans.length,
      });

    return [...groupToMap(plans, (plan) => plan.startOn ?? today)].map(([startOn, jobProductionPlans]) => ({
      startOn,
      jobProductionPlans,
    }));
  });

  readonly showMoreRows = (): void => {
    this.rowLimit += ROWS_PER_STEP;
  };
}
