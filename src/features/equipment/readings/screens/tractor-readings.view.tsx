import { routeView } from '@core/router/route-view';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { ReadingsReport } from '../readings-report';
import { TractorReadingsRoute } from './tractor-readings.route';

export const TractorReadingsView = routeView(TractorReadingsRoute, ({ route, screen }) => (
  <PageLayout
    title="Tractor Readings"
    subtitle="The odometer and the fuel of each tractor"
    icon="gauge"
    toolbar={<ListFilters screen={screen} />}
  >
    <ReadingsReport period={screen.period} truckerId={route.param('trucker_id')} />
  </PageLayout>
));
