import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { hideSidebar } from '@session/layout/sidebar';
import { TRUCKER } from '@session/navigation/perspectives';
import { reportScreen } from '@ui/reports/report-screen';
import { ALL_DRIVERS } from '../driver-revenue';
import { REVENUE_PERIOD } from '../revenue-periods';

/** The view shows the filter by driver, because it has the list of drivers. */
const driverId = { as: 'driverId', default: ALL_DRIVERS, allValue: ALL_DRIVERS, isIgnored: true };

class TruckerRevenueScreen extends reportScreen(REVENUE_PERIOD, { driverId }) {}

class BranchRevenueScreen extends reportScreen(REVENUE_PERIOD, {
  driverId,
  truckerId: recordFilters.trucker({ as: 'truckerId', label: 'Trucker' }),
}) {
  /** After a change of the trucker, the chosen driver belongs to the former one. So this clears the driver. */
  override changeParam(name: string, value: string | null): void {
    super.changeParam(name, value);
    if (name === 'truckerId') this.resetQuery('driverId');
  }
}

export class DriverRevenueRoute extends Route {
  private readonly isUnderTrucker = this.routeName.startsWith(`${TRUCKER}.`);

  override screen: TruckerRevenueScreen & { truckerId?: string } = this.isUnderTrucker
    ? this.screenState(TruckerRevenueScreen)
    : this.screenState(BranchRevenueScreen);

  override behaviours = [hideSidebar()];

  get truckerId(): string | undefined {
    return this.screen.params.trucker_id ?? (this.screen.truckerId || undefined);
  }
}
