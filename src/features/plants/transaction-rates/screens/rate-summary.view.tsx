import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { RateSummary } from '../rate-summary';
import { RateSummaryRoute } from './rate-summary.route';

export const RateSummaryView = routeView(RateSummaryRoute, ({ screen }) => {
  const { startOn, endOn } = screen.period;

  return (
    <PageLayout
      title="Transaction Rate Summary"
      subtitle="How fast the plant sells asphalt, by the hour of the day"
      icon="chart-bar"
      toolbar={<ListFilters screen={screen} />}
    >
      <Loaded from={useRoute(MaterialSiteRoute).modelTask}>
        {(site) => (
          <RateSummary key={`${startOn} ${endOn}`} site={site} startDate={startOn} endDate={endOn} />
        )}
      </Loaded>
    </PageLayout>
  );
});
