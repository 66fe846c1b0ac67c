import { routeView } from '@core/router/route-view';
import { incidentScopeOf } from '../incident-query';
import { IncidentsPage } from '../list/incidents-page';
import { IncidentsReportRoute } from './incident-lists.route';

export const IncidentsReportView = routeView(IncidentsReportRoute, ({ route, screen }) => (
  <IncidentsPage title="Incidents Report" screen={screen} scope={incidentScopeOf(route)} />
));
