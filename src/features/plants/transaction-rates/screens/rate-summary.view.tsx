import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { RateSummary } from '../rate-summary';
import { RateSummaryRoute } from './rate-summary.route';

export const RateSummaryView = routeView(RateSummaryRoute, ({ screen }) => {
  const { startOn, endOn } = screen.days;

  return (
    <PageLayout
      title="Transaction Rate Summary"
      icon="chart-bar"
      toolbar={
        <DateRangeFilter
          label="Days"
          isLabelHidden
          value={screen.days}
          onChange={(days) => {
            screen.startDate = days.startOn ?? '';
            screen.endDate = days.endOn ?? '';
          }}
        />
      }
    >
      <Loaded from={useRoute(MaterialSiteRoute).modelTask}>
        {(site) => <RateSummary materialSiteId={site.id} startDate={startOn} endDate={endOn} />}
      </Loaded>
    </PageLayout>
  );
});
