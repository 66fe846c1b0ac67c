import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class InsuranceRoute extends Route {
  /** Loads the trucker with its insurance. The model is the trucker, because the pages beneath add and delete the insurance. */
  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();
    yield* trucker.reloadRelationship('truckerInsurance');

    return trucker;
  });
}
