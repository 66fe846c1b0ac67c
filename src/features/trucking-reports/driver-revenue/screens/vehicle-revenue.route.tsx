import { Route } from '@core/router/route';
import { TrailerPicker } from '@features/record-controls/pickers/trailer-picker';
import { hideSidebar } from '@session/layout/sidebar';
import { filters } from '@ui/filters/filters';
import { reportScreen } from '@ui/reports/report-screen';
import { REVENUE_PERIOD } from '../revenue-periods';

class VehicleRevenueScreen extends reportScreen(REVENUE_PERIOD, {
  trailerId: {
    as: 'trailerId',
    label: 'Trailer',
    input: (props, { screen }) => <TrailerPicker {...props} truckerId={screen.params.trucker_id ?? ''} />,
  },
  showVehicleRevenueByApprovalDate: filters.choice({
    as: 'by-approval-date',
    label: 'Dates are',
    options: [
      { value: 'false', label: 'Of the shifts' },
      { value: 'true', label: 'Of entry, for approved cards' },
    ],
    default: 'false',
    isClearable: false,
    isStanding: true,
  }),
}) {}

export class VehicleRevenueRoute extends Route {
  override screen = this.screenState(VehicleRevenueScreen);
  override behaviours = [hideSidebar()];
}
