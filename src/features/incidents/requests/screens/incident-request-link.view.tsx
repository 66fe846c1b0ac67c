import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { IncidentRequestLinkRoute } from './incident-requests.route';

export const IncidentRequestLinkView = routeView(IncidentRequestLinkRoute, ({ modelTask }) => (
  <PageLayout title="Incident Request" icon="incident" width="narrow">
    <Loaded
      from={modelTask}
      empty={{
        icon: 'incident',
        title: 'Nothing to show',
        description: 'The branch and the customer review incident requests.',
      }}
    >
      {() => null}
    </Loaded>
  </PageLayout>
));
