import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

export class EditCostCodeRoute extends Route {
  override modelTask = recordTask(this, 'cost-code', 'cost_code_id');
}
