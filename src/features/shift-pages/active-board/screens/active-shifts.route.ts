import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { dayOrToday } from '@features/shift-pages/boards/day-or-today';
import { Clock } from '@platform/clock/clock';
import { requireTruckerManager } from '@session/guards/guards';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { TRUCKER } from '@session/navigation/perspectives';

export class ActiveShiftsScreen extends Screen {
  /** Lets a link name a single day. */
  @queryParam({ type: 'string' }) accessor date: string | null = null;
  @queryParam({ as: 'activeShiftsDateMin' }) accessor activeShiftsDateMin: string = dayOrToday(
    this.use(Clock),
  );
  @queryParam({ as: 'activeShiftsDateMax' }) accessor activeShiftsDateMax: string = dayOrToday(
    this.use(Clock),
  );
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
