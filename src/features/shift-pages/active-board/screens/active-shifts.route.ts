import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { requireTruckerManager } from '@session/guards/guards';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { TRUCKER } from '@session/navigation/perspectives';

export class ActiveShiftsScreen extends Screen {
  /** Lets a link name a single day. */
  @queryParam({ type: 'string' }) accessor date: string | null = null;
  @queryParam({ as: 'activeShiftsDateMin' }) accessor activeShiftsDateMin: string =
    this.use(DateTimeFormatter).today();
  @queryParam({ as: 'activeShiftsDateMax' }) accessor activeShiftsDateMax: string =
    this.use(DateTimeFormatter).today();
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
  override behaviours = [
    requireTruckerManager({ holdsTransition: true, fallbackRoute: `${TRUCKER}.shifts` }),
  ];
}
