import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

class CrewUnavailabilitiesScreen extends Screen {
  /** "user" or "equipment". If it is blank, the page shows both. */
  @queryParam({ as: 'resource', replace: true }) accessor resourceType = '';
}

export class CrewUnavailabilitiesRoute extends Route {
  override screen = this.screenState(CrewUnavailabilitiesScreen);
}
