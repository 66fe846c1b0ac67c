import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

class ClassificationsScreen extends Screen {
  @queryParam({ as: 'classificationNameOrId', replace: true }) accessor classificationNameOrId = '';
}

export class ClassificationsRoute extends Route {
  override screen = this.screenState(ClassificationsScreen);
}
