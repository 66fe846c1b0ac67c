import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class CustomerTruckerRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.trucker?.companyName)];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('customer-trucker', this.param('customer_trucker_id'), {
      reload: true,
      include: 'customer,trucker',
    }),
  );
}
