import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class CustomerTruckerRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.trucker?.companyName)];

  override modelTask = recordTask(this, 'customer-trucker', 'customer_trucker_id', {
    include: 'customer,trucker',
  });
}
