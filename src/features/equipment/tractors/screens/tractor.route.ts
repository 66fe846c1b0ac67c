import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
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

  override modelTask = recordTask(this, 'tractor', 'tractor_id', {
    include: INCLUDES,
    meta: { tractor: 'current_user_can_destroy' },
  });
}
