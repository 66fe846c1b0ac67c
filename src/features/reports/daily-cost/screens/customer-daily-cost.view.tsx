import { routeView } from '@core/router/route-view';
import { DailyCostReport } from '../daily-cost-report';
import { CustomerDailyCostRoute } from './customer-daily-cost.route';

export const CustomerDailyCostView = routeView(CustomerDailyCostRoute, ({ screen }) => (
  <DailyCostReport screen={screen} customer={screen.params.customer_id} />
));
