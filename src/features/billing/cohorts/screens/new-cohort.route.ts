import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { CustomerRoute } from '@session/perspectives/customer-route';

export class NewCohortRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();

    return this.use(Store).create('service-type-unit-of-measure-cohort', { customer });
  });
}
