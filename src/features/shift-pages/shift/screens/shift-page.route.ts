import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class ShiftPageScreen extends Screen {
  @queryParam({ as: 'openSections', replace: true }) accessor openSections = '';
}

export class ShiftPageRoute extends Route {
  override screen = this.screenState(ShiftPageScreen);
}
