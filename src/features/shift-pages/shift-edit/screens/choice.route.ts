import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class ChoiceScreen extends Screen {
  /** Hides the drivers or trailers that another shift keeps busy. */
  @queryParam({ as: 'filter-unassigned', replace: true }) accessor filterUnassigned = true;
}

/** The page that chooses the driver or the trailer of a working shift. */
export class ChoiceRoute extends Route {
  override screen = this.screenState(ChoiceScreen);
}
