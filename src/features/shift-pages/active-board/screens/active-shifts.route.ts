import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

export class ActiveShiftsScreen extends Screen {
  /** A single day, for links. */
  @queryParam({ type: 'string' }) accessor date: string | null = null;
  /** Blank for today. A stored date would be out of date on the next visit. */
  @queryParam({ as: 'activeShiftsDateMin' }) accessor activeShiftsDateMin = '';
  @queryParam({ as: 'activeShiftsDateMax' }) accessor activeShiftsDateMax = '';
}

export class BranchActiveRoute extends Route {
  override screen = this.screenState(ActiveShiftsScreen);
  override behaviours = [maxWidth(3000), hideSidebar()];
}

export class CustomerActiveRoute extends Route {
  override screen = this.screenState(ActiveShiftsScreen);
}

export class TruckerActiveRoute extends Route {
  override screen = this.screenState(ActiveShiftsScreen);
}
