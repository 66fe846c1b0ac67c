import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { UserRoute } from '@session/perspectives/user-route';

export class FeedRoute extends Route {
  override modelTask = pagedModelTask(this, 'user-post-feed-post', () => ({
    filter: { user: this.enclosing(UserRoute).id },
    sort: '-id',
    include: 'post',
  }));
}
