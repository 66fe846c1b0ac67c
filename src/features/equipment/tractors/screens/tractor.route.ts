import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

const INCLUDES = [
  'trailers',
  'trucker',
  'brokered-tractor',
  'brokered-tractor.trucker',
  'resource-unavailabilities',
  'resource-unavailabilities.created-by',
].join(',');

export class TractorRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Tractor #${this.param('tractor_id')}`,
      () => `Tractor ${this.modelTask.value?.number ?? ''}`,
    ),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('tractor', this.param('tractor_id'), {
      reload: true,
      include: INCLUDES,
      meta: { tractor: 'current_user_can_destroy' },
    }),
  );
}
