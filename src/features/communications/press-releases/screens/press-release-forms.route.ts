import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { editRouteOf } from '@data/loading/edit-route-of';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import type { PressRelease } from '@records/content/press-release';
import { PressReleaseRoute } from './press-release.route';

export const EditPressReleaseRoute = editRouteOf(PressReleaseRoute);

export class NewPressReleaseRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* (): Flow<PressRelease> {
    return this.use(Store).create('press-release');
  });
}
