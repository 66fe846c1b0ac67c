import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { SessionUser } from '../user/session-user';

class BrowseScreen extends Screen {
  @queryParam({ as: 'version_changes', refreshModel: true }) accessor versionChanges = '';
}

/** If any address below has `?version_changes=true`, `isShowingVersionChanges` turns on. `false` turns it off again. */
export class BrowseRoute extends Route {
  override screen = this.screenState(BrowseScreen);

  override model(): void {
    const { versionChanges } = this.screen;
    if (['true', 'false'].includes(versionChanges))
      this.use(SessionUser).isShowingVersionChanges = versionChanges === 'true';
  }
}
