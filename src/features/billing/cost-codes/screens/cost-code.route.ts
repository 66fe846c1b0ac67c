import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class CostCodeRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find('cost-code', this.param('cost_code_id'), {
      reload: true,
      include: 'project-cost-codes,project-cost-codes.project,comments,comments.created-by',
    }),
  );
}
