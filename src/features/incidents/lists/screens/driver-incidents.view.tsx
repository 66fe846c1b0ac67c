import { routeView } from '@core/router/route-view';
import { incidentScopeOf } from '../incident-query';
import { IncidentsPage } from '../list/incidents-page';
import { DriverIncidentsRoute } from './incident-lists.route';

export const DriverIncidentsView = routeView(DriverIncidentsRoute, ({ route, screen }) => (
  <IncidentsPage title="Driver Incident Report" screen={screen} scope={incidentScopeOf(route)} />
));
