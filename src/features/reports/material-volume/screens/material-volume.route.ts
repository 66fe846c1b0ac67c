import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export class MaterialVolumeScreen extends Screen {
  @queryParam({ replace: true }) accessor date = '';

  get day(): string {
    return this.use(NavHierarchy).dayOrToday(this.date);
  }
}

export class MaterialVolumeRoute extends Route {
  override screen = this.screenState(MaterialVolumeScreen);
}
