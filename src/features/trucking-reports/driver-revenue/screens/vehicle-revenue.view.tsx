import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { DriverRevenue } from '../driver-revenue';
import { RevenueReport } from '../revenue-report';
import { VehicleRevenueRoute } from './vehicle-revenue.route';

export const VehicleRevenueView = routeView(VehicleRevenueRoute, ({ screen }) => {
  const revenue = useViewState(DriverRevenue, {
    ...screen.period,
    perspective: 'vehicle',
    branchId: screen.params.branch_id ?? '',
    truckerId: screen.params.trucker_id,
    trailerId: screen.trailerId,
    isByApprovalDate: screen.showVehicleRevenueByApprovalDate === 'true',
  });

  return <RevenueReport {...{ screen, revenue }} />;
});
