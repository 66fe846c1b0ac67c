import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';

/** Loads the project's plans that have something to export. */
export class ActualsExportsRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('job-production-plan', {
      filter: { project: this.param('project_id'), status: APPROVED_STATUSES.text },
      sort: '-start-on',
    }),
  );
}
