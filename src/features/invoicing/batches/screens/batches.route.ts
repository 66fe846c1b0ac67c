import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

/** The days of the combined download. */
class BatchesScreen extends Screen {
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';
}

export class BatchesRoute extends Route {
  override screen = this.screenState(BatchesScreen);
}
