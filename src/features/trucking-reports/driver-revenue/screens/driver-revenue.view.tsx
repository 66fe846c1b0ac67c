import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { DriverRevenue } from '../driver-revenue';
import { RevenueReport } from '../revenue-report';
import { DriverRevenueRoute } from './driver-revenue.route';

export const DriverRevenueView = routeView(DriverRevenueRoute, ({ route, screen }) => {
  const revenue = useViewState(DriverRevenue, {
    ...screen.period,
    perspective: 'driver',
    branchId: screen.params.branch_id ?? '',
    truckerId: route.truckerId,
    driverId: screen.driverId,
  });

  return <RevenueReport {...{ screen, revenue }} />;
});
