import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { requireAdmin } from '@session/guards/guards';

export class BranchMapRoute extends Route {
  override behaviours = [requireAdmin()];

  override modelTask = modelTask(this, function* () {
    return yield* this.use(QueryAll).perform('broker', { sort: 'company-name' });
  });
}
