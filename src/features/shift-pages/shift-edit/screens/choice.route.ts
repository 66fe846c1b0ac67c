import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class ChoiceScreen extends Screen {
  /** Hides the drivers or trailers that another shift keeps busy. */
  @queryParam({ as: 'filter-unassigned', replace: true }) accessor filterUnassigned = true;
}

/** The page on which a working shift gets its driver or its trailer. */
export class ChoiceRoute extends Route {
  override screen = this.screenState(ChoiceScreen);
}
