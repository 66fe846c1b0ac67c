import { Route } from '@core/router/route';
import { ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { isUnderCustomer } from '@features/billing/parties/party-route';
import { RATE_INCLUDES, type Rate } from '@records/rates/rate';
import { pageTitle } from '@session/layout/title-bar';
import { AgreementRoute } from '../screens/agreement.route';

export class RateRoute extends Route {
  override behaviours = [pageTitle(() => (isUnderCustomer(this) ? this.modelTask.value?.name : undefined))];

  override modelTask: ModelTask<Rate> = modelTask(this, function* () {
    const [store, id] = [this.use(Store), this.param('rate_id')];

    yield* this.enclosing(AgreementRoute).modelTask.wait();

    return (
      store.peek('rate', id) ?? (yield* store.find('rate', id, { reload: true, include: RATE_INCLUDES }))
    );
  });
}
