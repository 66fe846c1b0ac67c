import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { isUnderCustomer, partyRouteOf } from '@features/billing/parties/party-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

class CostCodesScreen extends filteredScreen({
  q: filters.search({ label: 'Code or Description' }),
  status: filters.choice({
    options: ['active', 'inactive'],
    sentAs: 'is-active',
    toServer: (status) => status === 'active',
  }),
}) {}

export class CostCodesRoute extends Route {
  override screen = this.screenState(CostCodesScreen);

  override modelTask = pagedModelTask(this, 'cost-code', function* () {
    const { id } = yield* partyRouteOf(this).modelTask.wait();

    return {
      sort: 'code',
      filter: { [isUnderCustomer(this) ? 'customer' : 'trucker']: id, ...this.screen.filter },
    };
  });
}
