import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

export class NotificationRoute extends Route {
  override modelTask = recordTask(this, 'user-post-feed-post', 'notification_id', {
    include: 'user,post',
  });
}
