import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { hideSidebar } from '@session/layout/sidebar';

export class InspectedPlanScreen extends Screen<InspectedPlanRoute> {
  @queryParam({ as: 'ticketNumber', replace: true }) accessor ticketNumber = '';
}

/** Loads nothing. The view loads the plan itself, because the page must also open without a connection. */
export class InspectedPlanRoute extends Route {
  override screen = this.screenState(InspectedPlanScreen);
  override behaviours = [hideSidebar()];
}
