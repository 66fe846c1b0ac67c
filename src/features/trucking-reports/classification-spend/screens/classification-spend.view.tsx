import { routeView } from '@core/router/route-view';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import { sortByDescending } from '@lib/lists/sort-by';
import { useSummary } from '@records/summaries/load-summary';
import { figureIn, nameIn } from '@records/summaries/summary-table';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { ClassificationSpendRoute } from './classification-spend.route';

export const ClassificationSpendView = routeView(ClassificationSpendRoute, ({ screen }) => {
  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: ['trailer_classification'],
    filters: { broker: screen.params.branch_id, ...screen.filter },
  });

  return (
    <ReportPage
      title="Classification Spend"
      subtitle="What each kind of truck has cost"
      icon="trailer"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates, or clear a filter.' }}
    >
      {({ rows, total }) => (
        <>
          <Figures>
            <MetricFigure row={total} metric="cost_sum" />
            <MetricFigure row={total} metric="hours_sum" />
            <MetricFigure row={total} metric="tons_sum" />
          </Figures>
          <DataTable
            title="Cost by Trailer"
            isExportable
            rows={sortByDescending(rows, (row) => figureIn(row, 'cost_sum') ?? 0)}
            columns={[
              {
                header: 'Trailer',
                value: (row) => nameIn(row, 'trailer_classification') || 'Not set',
              },
              metricColumn('cost_sum', total),
              metricColumn('hours_sum', total),
              metricColumn('tons_sum', total),
              metricColumn('shift_count', total),
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
