import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { Fetch } from '@data/persistence/fetch';
import { hideSidebar } from '@session/layout/sidebar';

class BranchUnavailabilitiesScreen extends Screen {
  /** The kind of resource that the page shows. Blank for all kinds. */
  @queryParam({ as: 'resource', replace: true }) accessor resourceType = '';
}

export class BranchUnavailabilitiesRoute extends Route {
  override screen = this.screenState(BranchUnavailabilitiesScreen);
  override behaviours = [hideSidebar()];

  /** Loads the kinds and ids of the branch and its companies, such as "Broker|1,Customer|7". */
  override modelTask = modelTask(this, function* () {
    const broker = this.param('branch_id');
    const fetch = this.use(Fetch);
    const [customerIds, truckerIds] = yield* all([
      fetch.idsForFilter('customer', { broker }),
      fetch.idsForFilter('trucker', { broker }),
    ]);

    return [
      `Broker|${broker}`,
      ...customerIds.map((id) => `Customer|${id}`),
      ...truckerIds.map((id) => `Trucker|${id}`),
    ].join(',');
  });
}
