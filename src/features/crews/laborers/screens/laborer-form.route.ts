import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { hideSidebar } from '@session/layout/sidebar';

class NewLaborerScreen extends Screen {
  @queryParam() accessor userId = '';
}

export class NewLaborerRoute extends Route {
  override screen = this.screenState(NewLaborerScreen);
}

export class EditLaborerRoute extends Route {
  override behaviours = [hideSidebar()];
}
