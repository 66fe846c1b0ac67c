import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { InsuranceRoute } from './insurance.route';

export class EditInsuranceRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(InsuranceRoute).modelTask.wait();

    return trucker.truckerInsurance ?? this.use(Store).create('trucker-insurance', { trucker });
  });
}
