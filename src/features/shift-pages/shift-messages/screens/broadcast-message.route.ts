import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

const MESSAGE = 'job-production-plan-broadcast-message';

export class BroadcastMessageRoute extends Route {
  override modelTask = recordTask(this, MESSAGE, 'job_production_plan_broadcast_message_id', {
    include: 'created-by',
  });
}
