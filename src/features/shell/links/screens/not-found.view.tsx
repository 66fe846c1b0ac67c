import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { DeadEnd } from '../dead-end';
import { NotFoundRoute } from './not-found.route';

export const NotFoundView = routeView(NotFoundRoute, () => (
  <PageLayout title="Page Not Found" width="narrow">
    <div data-not-found="">
      <DeadEnd title="There is no page at this address" />
    </div>
  </PageLayout>
));
