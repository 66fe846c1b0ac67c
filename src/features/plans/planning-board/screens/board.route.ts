/*
 * Ties the board's screen state to its route, which requires access to the plan owner named in the
 * parameters and uses an extra wide page.
 */
import { Route } from '@core/router/route';
import type { Params } from '@core/router/route-name';
import { requirePlanOwnerAccess } from '@features/plans/templates/plan-owner';
import { extraWidePage } from '@session/layout/wide-page';
import { BoardScreen } from '../plans/board-filters';

export class BoardRoute extends Route {
  override screen = this.screenState(BoardScreen);

  override behaviours = [requirePlanOwnerAccess((): Params => this.params), extraWidePage()];
}
