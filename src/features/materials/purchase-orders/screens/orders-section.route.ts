import { Route } from '@core/router/route';
import { requireThat } from '@session/guards/require-that';

/** A branch's orders are for its members. A customer's route has admitted its own people already. */
export class OrdersSectionRoute extends Route {
  override behaviours = [requireThat((user) => 'customer_id' in this.params || user.isMemberOfBranch)];
}
