import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { UserRoute } from '@session/perspectives/user-route';

class UserPraiseScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor selectedView = 'received';
}

/** The route of a page that shows the praise that a user has received, or has given. */
export class UserPraiseRoute extends Route {
  override screen = this.screenState(UserPraiseScreen);

  override modelTask = pagedModelTask(this, 'public-praise', () => ({
    filter: {
      [this.screen.selectedView === 'given' ? 'given-by' : 'recipients']: this.enclosing(UserRoute).id,
    },
    include: 'given-by,recipients',
    sort: '-id',
  }));
}
