import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

export class BranchMapRoute extends Route {
  override modelTask = modelTask(this, () => this.use(QueryAll).perform('broker', { sort: 'company-name' }));
}
