import { Route } from '@core/router/route';
import { UserActionItemsScreen } from '../of-user/user-action-items-screen';

export class UserActionItemsRoute extends Route {
  override screen = this.screenState(UserActionItemsScreen);
}
