import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class CostIndexRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Cost Index #${this.param('cost_index_id')}`,
      () => this.modelTask.value?.name ?? 'Cost Index',
    ),
  ];

  override modelTask = recordTask(this, 'cost-index', 'cost_index_id', {
    include: 'broker,entries',
    meta: { cost_index_entry: 'current_user_can_destroy' },
  });
}
