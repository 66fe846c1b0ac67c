import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { findCustomerVendor } from '@records/customers/find-customer-vendor';
import { CustomerTruckerRoute } from './customer-trucker.route';

export class EditCustomerTruckerRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  // Looked for on every visit: leaving drops a vendor that was never saved.
  override modelTask = modelTask(this, function* () {
    const link = yield* this.enclosing(CustomerTruckerRoute).modelTask.wait();

    return yield* findCustomerVendor(link.customer, link.trucker);
  });
}
