import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class NotificationRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find('user-post-feed-post', this.param('notification_id'), {
      reload: true,
      include: 'user,post',
    }),
  );
}
