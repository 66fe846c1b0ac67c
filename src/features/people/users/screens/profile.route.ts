import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { UserRoute } from '@session/perspectives/user-route';

export class ProfileScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor selectedView = 'received';
}

/** Loads the praise that the user has received, or has given. */
export class ProfileRoute extends Route {
  override screen = this.screenState(ProfileScreen);

  override modelTask = pagedModelTask(this, 'public-praise', () => ({
    filter: {
      [this.screen.selectedView === 'given' ? 'given-by' : 'recipients']: this.enclosing(UserRoute).id,
    },
    include: 'given-by,recipients',
    sort: '-id',
  }));
}
