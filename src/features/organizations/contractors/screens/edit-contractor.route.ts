import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { ContractorRoute } from './contractor.route';

export class EditContractorRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    return yield* this.enclosing(ContractorRoute).modelTask.wait();
  });
}
