import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { containsText } from '@lib/text/search';
import type { CostIndex } from '@records/rates/cost-index';

export class CostIndexesScreen extends Screen {
  @queryParam({ replace: true }) accessor costIndexSearchQuery = '';
}

export class CostIndexesRoute extends Route {
  override screen = this.screenState(CostIndexesScreen);

  /** Null on the administrators' pages, which list the indexes that belong to no branch. */
  get branchId(): string | null {
    return this.params.branch_id ?? null;
  }

  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('cost-index', {
      filter: { broker: this.branchId ?? undefined },
      include: 'broker,entries',
    }),
  );

  get costIndexes(): CostIndex[] {
    return this.use(Store)
      .peekAll('cost-index')
      .filter(
        ({ isNew, brokerId, name }) =>
          !isNew && brokerId === this.branchId && containsText(name ?? '', this.screen.costIndexSearchQuery),
      );
  }
}
