import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { BranchRoute } from '@session/perspectives/branch-route';

export class NewTruckerRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  /** Makes the trucker's entry in the branch's accounting. The server creates the trucker itself. */
  override modelTask = modelTask(this, function* () {
    const organization = yield* this.enclosing(BranchRoute).modelTask.wait();

    return this.use(Store).create('broker-vendor', { organization, partnerModelName: 'trucker' });
  });
}
