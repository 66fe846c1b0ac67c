import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { DeveloperRoute } from '@session/perspectives/developer-route';

export class EditDeveloperRoute extends Route {
  // Reloads the developer, because the user may have come to its pages days ago.
  override modelTask = modelTask(this, function* () {
    const developer = yield* this.enclosing(DeveloperRoute).modelTask.wait();

    return yield* developer.reload();
  });
}
