import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { BranchRoute } from '@session/perspectives/branch-route';

export class NewReferralRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    yield* this.enclosing(BranchRoute).modelTask.wait();

    return this.use(Store).create('trucker-referral', {
      referredOn: this.use(DateTimeFormatter).readersToday(),
    });
  });
}
