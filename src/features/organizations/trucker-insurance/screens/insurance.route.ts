import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { requireTruckerManager } from '@session/guards/guards';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class InsuranceRoute extends Route {
  override behaviours = [requireTruckerManager()];

  /** The trucker, since its insurance comes and goes on the screens beneath. */
  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();
    yield* trucker.load('truckerInsurance');

    return trucker;
  });
}
