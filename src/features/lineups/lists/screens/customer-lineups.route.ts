import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { CustomerRoute } from '@session/perspectives/customer-route';

export class CustomerLineupsRoute extends Route {
  override modelTask = pagedModelTask(this, 'lineup', function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();

    return { filter: { customer: customer.id }, sort: '-start-at-min', include: 'customer' };
  });
}
