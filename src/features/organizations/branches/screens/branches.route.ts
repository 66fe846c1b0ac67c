import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';

export class BranchesRoute extends Route {
  override modelTask = modelTask(this, { preload: () => this.branches }, () =>
    this.use(QueryAll).perform('membership-options.broker', { sort: 'is-active,company-name' }),
  );

  get branches(): RecordOf<'membership-options.broker'>[] {
    return sortBy(this.use(Store).peekAll('membership-options.broker'), 'companyName');
  }
}
