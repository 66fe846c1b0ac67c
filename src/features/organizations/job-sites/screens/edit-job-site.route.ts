import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { JobSiteRoute } from './job-site.route';

export class EditJobSiteRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    return yield* this.enclosing(JobSiteRoute).modelTask.wait();
  });
}
