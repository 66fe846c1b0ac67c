import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { OrganizationRoute } from '@session/perspectives/organization-route';

const ROWS_PER_STEP = 20;

/** Lists a project's plans from today on, or only those of today. */
export class ProjectPlansRoute extends Route {
  @tracked accessor rowLimit = ROWS_PER_STEP;

  readonly isOfToday = this.routeName.includes('.today');

  override modelTask = modelTask(this, function* (): Flow<SummaryPlan[]> {
    // Which day is today depends on the time zone of the branch or customer.
    yield* this.enclosing(OrganizationRoute).modelTask.wait();
    const today = this.use(NavHierarchy).today;
    const filter = {
      project: this.param('project_id'),
      [this.isOfToday ? 'start_on' : 'start_on_min']: today,
    };

    const plans = yield* this.use(QueryAll).perform(SUMMARY_PLAN, {
      ...SUMMARY_QUERY,
      filter,
      sort: 'start-on,-start-time,id',
    });
    if (plans.length > 0) this.loadFiguresTask.start(filter, plans.length);

    return plans;
  });

  /** Loads the figures that the server is slow to work out. The plans show without them, because they only add a badge. */
  private readonly loadFiguresTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (filter: Readonly<Record<string, string>>, expectedCount: number): Flow {
      yield* this.use(QueryAll).perform(SUMMARY_PLAN, {
        filter,
        meta: SummaryPlan.asyncMeta,
        expectedCount,
      });
    },
  );

  readonly showMoreRows = (): void => {
    this.rowLimit += ROWS_PER_STEP;
  };
}
