import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

class DriverUtilizationScreen extends Screen {
  @queryParam({ replace: true }) accessor trucker = '';
}

export class DriverUtilizationRoute extends Route {
  override screen = this.screenState(DriverUtilizationScreen);
}
