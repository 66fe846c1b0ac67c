import { Route } from '@core/router/route';
import { ActionItemsScreen } from '../lists/action-items-screen';

export class ActionItemsRoute extends Route {
  override screen = this.screenState(ActionItemsScreen);
}
