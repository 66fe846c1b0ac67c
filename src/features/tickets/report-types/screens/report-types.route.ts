import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

export class ReportTypesRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('ticket-report-type', {
      filter: { broker: this.param('branch_id') },
    }),
  );
}
