import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordTask } from '@data/loading/record-task';
import { actualAmountMeta } from '@records/project-items/actual-amounts';
import { pageTitle } from '@session/layout/title-bar';
import { loadRevenueItems, WITH_PHASES } from '../project-revenue-items';

class RevenueItemScreen extends Screen {
  /** The id of an estimate set. Blank for the bid. */
  @queryParam({ replace: true }) accessor estimateSet = '';
}

class RevenueItemsScreen extends Screen {
  @queryParam({ replace: true }) accessor estimateSet = '';
  @queryParam({ replace: true }) accessor q = '';
}

export class RevenueItemsRoute extends Route {
  override screen = this.screenState(RevenueItemsScreen);

  override modelTask = modelTask(this, () => loadRevenueItems(this.use(QueryAll), this.param('project_id')));
}

export class RevenueItemRoute extends Route {
  override screen = this.screenState(RevenueItemScreen);
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.name ?? 'Revenue Item')];

  override modelTask = recordTask(this, 'project-revenue-item', 'revenue_item_id', {
    include: WITH_PHASES,
    // Otherwise, the page would show the amounts of this morning if another page had loaded them then.
    meta: actualAmountMeta('project-revenue-item'),
  });
}
