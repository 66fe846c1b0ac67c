import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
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

  override modelTask = recordTask(this, 'trailer', 'trailer_id', {
    include: INCLUDES,
    meta: { trailer: 'is_shift_assigned' },
  });
}
