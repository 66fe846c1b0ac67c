import { routeView } from '@core/router/route-view';
import { LanesReport } from './lanes-report';
import { BranchLanesRoute } from './lanes-report.route';

export const BranchLanesView = routeView(BranchLanesRoute, ({ screen, modelTask }) => (
  <LanesReport screen={screen} plans={modelTask} />
));
