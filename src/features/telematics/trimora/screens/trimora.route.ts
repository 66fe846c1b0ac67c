import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

class TrimoraScreen extends Screen {
  /** The ids of the statistics on the page, joined by commas. So the user can share the address of a comparison. */
  @queryParam({ replace: true }) accessor ids = '';
}

export class TrimoraRoute extends Route {
  override screen = this.screenState(TrimoraScreen);
}
