import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class CostIndexRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Cost Index #${this.param('cost_index_id')}`,
      () => this.modelTask.value?.name ?? 'Cost Index',
    ),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('cost-index', this.param('cost_index_id'), {
      reload: true,
      include: 'broker,entries',
      meta: { cost_index_entry: 'current_user_can_destroy' },
    }),
  );
}
