import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { requireAnyRight } from '@session/guards/guards';
import { BRANCH } from '@session/navigation/perspectives';

class DriverUtilizationScreen extends Screen {
  @queryParam({ replace: true }) accessor trucker = '';
}

export class DriverUtilizationRoute extends Route {
  override screen = this.screenState(DriverUtilizationScreen);
  override behaviours = [
    requireAnyRight(['isAdmin', 'isManagerMemberOfBranch'], { holdsTransition: true, fallbackRoute: BRANCH }),
  ];
}
