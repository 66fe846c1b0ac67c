import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ForwardToTenderRoute } from './forward-to-tender.route';

export const ForwardToTenderView = routeView(ForwardToTenderRoute, ({ modelTask }) => (
  <PageLayout title="Tender" icon="tender">
    <Loaded from={modelTask} empty={{ icon: 'tender', title: 'This tender has no page' }}>
      {() => null}
    </Loaded>
  </PageLayout>
));
