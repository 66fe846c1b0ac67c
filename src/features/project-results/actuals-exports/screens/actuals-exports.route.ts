import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { WORKED_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/**
 * Loads the project's plans whose work is done. If a plan were exported before, its file would lack costs, and the plan would be marked as
 * exported nevertheless.
 */
export class ActualsExportsRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const plans = yield* this.use(QueryAll).perform('job-production-plan', {
      filter: { project: this.param('project_id'), status: WORKED_STATUSES.text },
      sort: '-start-on',
    });
    const { today } = this.use(NavHierarchy);

    return plans.filter(({ status, startOn }) => status === 'complete' || (!!startOn && startOn < today));
  });
}
