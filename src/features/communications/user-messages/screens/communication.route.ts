import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class CommunicationRoute extends Route {
  override modelTask = modelTask(
    this,
    { preload: () => this.use(Store).peek('communication', this.param('communication_id')) },
    function* () {
      return yield* this.use(Store).find('communication', this.param('communication_id'), {
        reload: true,
        include: 'user,subject',
      });
    },
  );
}
