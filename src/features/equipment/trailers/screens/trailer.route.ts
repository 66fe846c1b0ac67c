import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

const INCLUDES = [
  'tractor',
  'trailer-classification',
  'trucker',
  'trucker.default-trailer',
  'resource-unavailabilities',
  'resource-unavailabilities.created-by',
  'brokered-trailer',
  'brokered-trailer.trucker',
].join(',');

export class TrailerRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Trailer #${this.param('trailer_id')}`,
      () => `Trailer ${this.modelTask.value?.number ?? ''}`,
    ),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('trailer', this.param('trailer_id'), {
      reload: true,
      include: INCLUDES,
      meta: { trailer: 'is_shift_assigned' },
    }),
  );
}
