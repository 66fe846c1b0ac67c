import { routeView } from '@core/router/route-view';
import { DailyCostReport } from '../daily-cost-report';
import { BranchDailyCostRoute } from './branch-daily-cost.route';

export const BranchDailyCostView = routeView(BranchDailyCostRoute, ({ screen }) => (
  <DailyCostReport screen={screen} broker={screen.params.branch_id} customer={screen.selectedCustomerId} />
));
