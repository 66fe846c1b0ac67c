import { Route } from '@core/router/route';
import { resolved } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';

export class NewUserRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, () => resolved(this.use(Store).create('user')));
}
