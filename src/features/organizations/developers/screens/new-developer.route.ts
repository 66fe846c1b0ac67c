import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { BranchRoute } from '@session/perspectives/branch-route';

export class NewDeveloperRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const broker = yield* this.enclosing(BranchRoute).modelTask.wait();

    return this.use(Store).create('developer', { broker });
  });
}
