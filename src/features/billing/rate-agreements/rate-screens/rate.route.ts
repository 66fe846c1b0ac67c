import { Route } from '@core/router/route';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import { isUnderCustomer } from '@features/billing/parties/party-route';
import { RATE_INCLUDES, type Rate } from '@records/rates/rate';
import { pageTitle } from '@session/layout/title-bar';
import { AgreementRoute } from '../screens/agreement.route';

export class RateRoute extends Route {
  override behaviours = [pageTitle(() => (isUnderCustomer(this) ? this.modelTask.value?.name : undefined))];

  override modelTask: ModelTask<Rate> = modelTask(this, function* () {
    yield* this.enclosing(AgreementRoute).modelTask.wait();

    // Loads the rate again, because a colleague may have changed or deleted it since the agreement's page was loaded.
    return yield* findRecordOrRedirect(this, {
      type: 'rate',
      id: this.param('rate_id'),
      query: { include: RATE_INCLUDES },
    });
  });
}
