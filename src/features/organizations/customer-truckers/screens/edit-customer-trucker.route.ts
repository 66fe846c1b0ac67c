import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { findCustomerVendor } from '@records/customers/find-customer-vendor';
import { CustomerTruckerRoute } from './customer-trucker.route';

export class EditCustomerTruckerRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  // Finds the vendor again on every visit. Leaving the form drops one that was not saved.
  override modelTask = modelTask(this, function* () {
    const link = yield* this.enclosing(CustomerTruckerRoute).modelTask.wait();

    return yield* findCustomerVendor(link.customer, link.trucker);
  });
}
