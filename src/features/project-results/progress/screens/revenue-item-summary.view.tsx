import { routeView } from '@core/router/route-view';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { useMemo } from 'react';
import { RevenueItemSummary } from '../revenue-item-summary';
import { RevenueItemSummaryRoute } from './revenue-item-summary.route';

export const RevenueItemSummaryView = routeView(RevenueItemSummaryRoute, ({ route, screen }) => {
  const projectId = route.param('project_id');

  return (
    <PageLayout
      title="Revenue Item Summary"
      subtitle="How much of each item was done, and what it cost"
      icon="project-estimates"
      width="full"
      toolbar={<ListFilters screen={screen} />}
    >
      <RevenueItemSummary projectIds={useMemo(() => [projectId], [projectId])} {...screen.period} />
    </PageLayout>
  );
});
