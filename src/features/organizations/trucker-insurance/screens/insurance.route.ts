import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class InsuranceRoute extends Route {
  /** The trucker, since its insurance comes and goes on the screens beneath. */
  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();
    yield* trucker.reloadRelationship('truckerInsurance');

    return trucker;
  });
}
