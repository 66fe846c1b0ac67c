import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { partyRouteOf } from '@features/billing/parties/party-route';
import { BranchRoute } from '@session/perspectives/branch-route';
import { sidesOf } from '../parties';

export class NewAgreementRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const party = yield* partyRouteOf(this).modelTask.wait();
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();

    return this.use(Store).create('rate-agreement', sidesOf(branch, party));
  });
}
