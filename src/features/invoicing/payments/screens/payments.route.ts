import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

export class PaymentsRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('trucker-invoice-payment', {
      filter: { trucker: this.param('trucker_id') },
    }),
  );
}
