import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class BusinessUnitRoute extends Route {
  // The form copies the values once, so it waits for the server's.
  override modelTask = modelTask(this, function* () {
    return yield* this.use(Store).find('business-unit', this.param('business_unit_id'), { reload: true });
  });
}
