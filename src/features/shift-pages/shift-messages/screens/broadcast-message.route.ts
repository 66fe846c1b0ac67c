import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

const MESSAGE = 'job-production-plan-broadcast-message';

export class BroadcastMessageRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find(MESSAGE, this.param('job_production_plan_broadcast_message_id'), {
      include: 'created-by',
      reload: true,
    }),
  );
}
