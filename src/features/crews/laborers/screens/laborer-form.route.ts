import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { requireCustomerManager } from '@session/guards/guards';
import { hideSidebar } from '@session/layout/sidebar';

class NewLaborerScreen extends Screen {
  @queryParam() accessor userId = '';
}

export class NewLaborerRoute extends Route {
  override screen = this.screenState(NewLaborerScreen);
  override behaviours = [requireCustomerManager()];
}

export class EditLaborerRoute extends Route {
  override behaviours = [requireCustomerManager(), hideSidebar()];
}
