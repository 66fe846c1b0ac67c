import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { fullWidth } from '@session/layout/container';

export class ScoreboardScreen extends Screen {
  /** Blank for today. A stored date would be out of date on the next visit. */
  @queryParam() accessor date = '';
  @queryParam({ as: 'isHidingCompleted', replace: true }) accessor isHidingCompleted = false;
  @queryParam({ as: 'isHidingAssigned', replace: true }) accessor isHidingAssigned = false;
  @queryParam({ as: 'isHidingTransactions', replace: true }) accessor isHidingTransactions = false;
}

class BranchScoreboardScreen extends ScoreboardScreen {
  @queryParam({ as: 'isHidingUnmanaged', replace: true }) accessor isHidingUnmanaged = true;
}

export class BranchScoreboardRoute extends Route {
  override screen = this.screenState(BranchScoreboardScreen);
  override behaviours = [fullWidth()];
}

export class TruckerScoreboardRoute extends Route {
  override screen = this.screenState(ScoreboardScreen);
  override behaviours = [fullWidth()];
}
