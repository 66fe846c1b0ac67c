import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class ActivityScreen extends Screen {
  @queryParam({ replace: true }) accessor view = '';
}

export class ActivityRoute extends Route {
  override screen = this.screenState(ActivityScreen);
}
