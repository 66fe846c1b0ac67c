import { routeView } from '@core/router/route-view';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { PageLayout } from '@ui/page/page-layout';
import { useMemo } from 'react';
import { RevenueItemSummary } from '../revenue-item-summary';
import { RevenueItemSummaryRoute } from './revenue-item-summary.route';

export const RevenueItemSummaryView = routeView(RevenueItemSummaryRoute, ({ route, screen }) => {
  const projectId = route.param('project_id');
  const { startOn, endOn } = screen;

  return (
    <PageLayout
      title="Revenue Item Summary"
      icon="project-estimates"
      width="full"
      toolbar={
        <DateRangeFilter
          label="Days"
          isLabelHidden
          value={{ startOn, endOn }}
          onChange={screen.setDateRange}
        />
      }
    >
      <RevenueItemSummary projectIds={useMemo(() => [projectId], [projectId])} {...{ startOn, endOn }} />
    </PageLayout>
  );
});
