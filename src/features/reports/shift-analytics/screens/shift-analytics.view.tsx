import { routeView } from '@core/router/route-view';
import { MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { useSummary } from '@records/summaries/load-summary';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { LevelChart } from '../level-chart';
import { LevelPicker } from '../level-picker';
import { LEVELS, levelsOver } from '../levels';
import { ShiftSummaryTable } from '../shift-summary-table';
import { ShiftAnalyticsRoute } from './shift-analytics.route';

const HEADLINES = ['shift_count', 'driver_days', 'hours_sum', 'tons_sum'] as const;

export const ShiftAnalyticsView = routeView(ShiftAnalyticsRoute, ({ screen }) => {
  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: levelsOver(screen.period, screen.levelsArray),
    filters: { ...monitoredFilter(screen.params), ...screen.filter },
  });

  return (
    <ReportPage
      title="Shift Analytics"
      subtitle="Shifts, hours and tons, added up by whatever you group by"
      icon="monitor"
      width="full"
      toolbar={
        <>
          <ListFilters screen={screen} shownCount={5} />
          <LevelPicker
            labels={LEVELS}
            value={screen.levelsArray}
            onChange={(levels) => (screen.levels = levels.join(','))}
          />
        </>
      }
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates, or clear a filter.' }}
    >
      {(table) => (
        <>
          {table.total && (
            <Figures>
              {HEADLINES.map((metric) => (
                <MetricFigure key={metric} row={table.total} metric={metric} />
              ))}
            </Figures>
          )}
          <LevelChart table={table} />
          <ShiftSummaryTable table={table} sort={screen.order} onSort={screen.setOrder} />
        </>
      )}
    </ReportPage>
  );
});
