import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { splitCommaList } from '@lib/lists/membership';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

const KEPT = { replace: true };

/** The address of the page. `customers` and the other lists hold ids, joined by commas. */
export class DriverDayStatusScreen extends Screen {
  @queryParam(KEPT) accessor groupBy = '';
  @queryParam({ as: 'start-on', ...KEPT }) accessor startOn = '';
  @queryParam(KEPT) accessor customers = '';
  @queryParam(KEPT) accessor businessUnits = '';
  @queryParam(KEPT) accessor materialTypes = '';
  @queryParam(KEPT) accessor materialSites = '';
  @queryParam(KEPT) accessor driverIds = '';
  @queryParam(KEPT) accessor time = 'all';
  @queryParam(KEPT) accessor jobSites = '';
  @queryParam(KEPT) accessor truckers = '';
  /** Opens one driver's day. Links from other pages use this. */
  @queryParam(KEPT) accessor driverDayId = '';

  get driverIdsArray(): string[] {
    return splitCommaList(this.driverIds);
  }

  readonly setDriverIds = (ids: readonly string[]): void => {
    this.driverIds = ids.join(',');
    if (this.driverDayId) this.driverDayId = '';
  };
}

class CustomerStatusScreen extends DriverDayStatusScreen {
  @queryParam({ as: 'date', ...KEPT }) override accessor startOn = '';
}

export class BranchStatusRoute extends Route {
  override screen = this.screenState(DriverDayStatusScreen);
  override behaviours = [fullWidth(), hideSidebar()];
}

export class CustomerStatusRoute extends Route {
  override screen = this.screenState(CustomerStatusScreen);
  override behaviours = [fullWidth(), hideSidebar()];
}

export class TruckerStatusRoute extends Route {
  override screen = this.screenState(DriverDayStatusScreen);
  override behaviours = [fullWidth(), hideSidebar()];
}
