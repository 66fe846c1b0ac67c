import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

class TrimoraScreen extends Screen {
  /** The statistics on show, joined by commas, so that a comparison can be reopened and shared. */
  @queryParam({ replace: true }) accessor ids = '';
}

export class TrimoraRoute extends Route {
  override screen = this.screenState(TrimoraScreen);
}
