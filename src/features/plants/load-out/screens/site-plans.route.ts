import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { DatedScreen } from '@features/plants/site-days/dated-screen';

class SitePlansScreen extends DatedScreen {
  /** The start of the selected period. It is blank for the whole day. */
  @queryParam({ as: 'selected-day-time', replace: true }) accessor selectedDayTime = '';
}

export class SitePlansRoute extends Route {
  override screen = this.screenState(SitePlansScreen);
}
