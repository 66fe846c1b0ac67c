import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { InsuranceRoute } from './insurance.route';

export class DeleteInsuranceRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const { truckerInsurance } = yield* this.enclosing(InsuranceRoute).modelTask.wait();

    return truckerInsurance?.isNew ? null : truckerInsurance;
  });
}
