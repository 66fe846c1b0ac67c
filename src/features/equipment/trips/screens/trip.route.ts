import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { DISPATCH_INCLUDES } from '@features/equipment/dispatching/trip-query';
import { pageTitle } from '@session/layout/title-bar';

export class TripRoute extends Route {
  override behaviours = [pageTitle(() => `Trip #${this.param('trip_id')}`)];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('equipment-movement-trip', this.param('trip_id'), {
      reload: true,
      include: [
        ...DISPATCH_INCLUDES,
        'stops.stop-completion.created-by',
        'stops.stop-completion.file-attachments',
      ],
    }),
  );
}
