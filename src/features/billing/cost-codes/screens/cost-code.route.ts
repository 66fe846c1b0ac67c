import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

export class CostCodeRoute extends Route {
  override modelTask = recordTask(this, 'cost-code', 'cost_code_id', {
    include: 'project-cost-codes,project-cost-codes.project,comments,comments.created-by',
  });
}
