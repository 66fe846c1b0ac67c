import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

export class ActiveShiftsScreen extends Screen {
  /** Lets a link name a single day. */
  @queryParam({ type: 'string' }) accessor date: string | null = null;
  /** Blank for the day of the visit, which does not stay the day on which the client was opened. */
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
