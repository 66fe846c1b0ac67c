import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { DISPATCH_INCLUDES } from '@features/equipment/dispatching/trip-query';
import { pageTitle } from '@session/layout/title-bar';

export class TripRoute extends Route {
  override behaviours = [pageTitle(() => `Trip #${this.param('trip_id')}`)];

  override modelTask = recordTask(this, 'equipment-movement-trip', 'trip_id', {
    include: [
      ...DISPATCH_INCLUDES,
      'stops.stop-completion.created-by',
      'stops.stop-completion.file-attachments',
    ],
  });
}
