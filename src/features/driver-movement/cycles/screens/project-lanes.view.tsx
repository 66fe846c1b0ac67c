import { routeView } from '@core/router/route-view';
import { LanesReport } from './lanes-report';
import { ProjectLanesRoute } from './lanes-report.route';

export const ProjectLanesView = routeView(ProjectLanesRoute, ({ screen, modelTask }) => (
  <LanesReport screen={screen} plans={modelTask} />
));
