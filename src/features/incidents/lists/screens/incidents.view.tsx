import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { incidentScopeOf } from '../incident-query';
import { IncidentsPage } from '../list/incidents-page';
import { IncidentsRoute } from './incident-lists.route';

export const IncidentsView = routeView(IncidentsRoute, ({ route, screen }) => {
  const { tree } = route.use(Router);
  const newRoute: string = route.routeName.replace(/(\.index)?$/, '.new');

  return (
    <IncidentsPage
      title="Incidents"
      screen={screen}
      scope={incidentScopeOf(route)}
      actions={
        <>
          <BtnLinkTo to="browse.incidents-feed">Feed</BtnLinkTo>
          {tree.has(newRoute) && (
            <BtnLinkTo to={newRoute} variant="primary" icon="plus">
              New Incident
            </BtnLinkTo>
          )}
        </>
      }
    />
  );
});
