import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { ReferralRoute } from './referral.route';

export class EditReferralRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    return yield* this.enclosing(ReferralRoute).modelTask.wait();
  });
}
