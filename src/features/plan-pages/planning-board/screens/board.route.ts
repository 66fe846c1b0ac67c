import { Route } from '@core/router/route';
import { extraWidePage, widePage } from '@session/layout/wide-page';
import { BoardScreen } from '../plans/board-screen';

export class CustomerBoardRoute extends Route {
  override screen = this.screenState(BoardScreen);

  override behaviours = [widePage()];
}

/** A branch's board is wider than other pages, because each day has the plans of all customers. */
export class BranchBoardRoute extends CustomerBoardRoute {
  override behaviours = [extraWidePage()];
}
