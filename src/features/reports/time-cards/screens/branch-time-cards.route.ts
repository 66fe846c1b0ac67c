import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

/** Loads all branches, for the names in the summaries. */
export class BranchTimeCardsRoute extends Route {
  override modelTask = modelTask(this, () => this.use(QueryAll).perform('broker', { sort: 'is-active' }));
}
