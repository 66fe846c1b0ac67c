import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { isUnderCustomer, partyRouteOf } from '@features/billing/parties/party-route';
import { RATE_AGREEMENT_STATUSES } from '@records/rates/rate-agreement';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

class AgreementsScreen extends filteredScreen({
  name: filters.search({ label: 'Name', sentAs: 'q' }),
  status: filters.choice({
    options: RATE_AGREEMENT_STATUSES,
    default: 'active',
    isIgnored: true,
  }),
}) {}

export class AgreementsRoute extends Route {
  override screen = this.screenState(AgreementsScreen);

  override modelTask = pagedModelTask(this, 'rate-agreement', function* () {
    const { id } = partyRouteOf(this);
    const party = isUnderCustomer(this) ? { buyer: `Customer|${id}` } : { seller: `Trucker|${id}` };

    yield* partyRouteOf(this).modelTask.wait();

    return {
      filter: { ...party, ...this.screen.filter },
      sort: '-created-at',
      include: 'buyer,seller',
      page: { limit: 5 },
    };
  });
}
