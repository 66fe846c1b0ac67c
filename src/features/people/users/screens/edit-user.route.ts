import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { UserRoute } from '@session/perspectives/user-route';

export class EditUserRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    return yield* this.enclosing(UserRoute).modelTask.wait();
  });
}
