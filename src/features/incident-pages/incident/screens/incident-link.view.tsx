import { routeView } from '@core/router/route-view';
import { IncidentPage } from '../page/incident-page';
import { IncidentLinkRoute } from './incident-link.route';

export const IncidentLinkView = routeView(IncidentLinkRoute, ({ modelTask }) => (
  <IncidentPage from={modelTask} />
));
