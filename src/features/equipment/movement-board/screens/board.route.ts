import { Route } from '@core/router/route';
import { extraWidePage } from '@session/layout/wide-page';
import { MovementBoardScreen } from '../board-screen';

export class MovementBoardRoute extends Route {
  override screen = this.screenState(MovementBoardScreen);
  override behaviours = [extraWidePage()];
}
