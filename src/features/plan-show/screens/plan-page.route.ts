import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class PlanPageScreen extends Screen<PlanPageRoute> {
  @queryParam({ replace: true }) accessor openCards = '';
}

export class PlanPageRoute extends Route {
  override screen = this.screenState(PlanPageScreen);
}
