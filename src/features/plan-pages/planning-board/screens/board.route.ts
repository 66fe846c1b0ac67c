import { Route } from '@core/router/route';
import { extraWidePage, widePage } from '@session/layout/wide-page';
import { BoardScreen } from '../plans/board-screen';

export class CustomerBoardRoute extends Route {
  override screen = this.screenState(BoardScreen);

  override behaviours = [widePage()];
}

/** With all customers on it a day has many more cards, which stand side by side where the monitor allows. */
export class BranchBoardRoute extends CustomerBoardRoute {
  override behaviours = [extraWidePage()];
}
