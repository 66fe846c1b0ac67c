import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { SessionUser } from '../user/session-user';

class BrowseScreen extends Screen {
  @queryParam({ as: 'version_changes', refreshModel: true }) accessor versionChanges = '';
}

/** `?version_changes=true` on any address below turns `isShowingVersionChanges` on, until `false` turns it off. */
export class BrowseRoute extends Route {
  override screen = this.screenState(BrowseScreen);

  override model(): void {
    const { versionChanges } = this.screen;
    if (['true', 'false'].includes(versionChanges))
      this.use(SessionUser).isShowingVersionChanges = versionChanges === 'true';
  }
}
