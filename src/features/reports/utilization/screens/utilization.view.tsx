import { routeView } from '@core/router/route-view';
import { MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { LevelChart } from '@features/reports/shift-analytics/level-chart';
import { levelsOver } from '@features/reports/shift-analytics/levels';
import { ShiftSummaryTable } from '@features/reports/shift-analytics/shift-summary-table';
import { useSummary } from '@records/summaries/load-summary';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import type { Sort } from '@ui/tables/column';
import { useState } from 'react';
import { UtilizationRoute } from './utilization.route';

const METRICS = ['driver_days', 'hours_per_driver_day', 'hours_sum', 'shift_count'] as const;

export const UtilizationView = routeView(UtilizationRoute, ({ screen }) => {
  const { params, period, level } = screen;
  const [sort, setSort] = useState<Sort | null>(null);
  const summary = useSummary('shift-summary', {
    ...period,
    groupBy: levelsOver(period, [level, params.branch_id ? 'trucker' : 'broker']),
    filters: monitoredFilter(params),
  });

  return (
    <ReportPage
      title="Utilization"
      subtitle="On how many days drivers worked, and how full the days were"
      icon="analytics"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates.' }}
    >
      {(table) => (
        <>
          <Figures>
            {METRICS.map((metric) => (
              <MetricFigure key={metric} row={table.total} metric={metric} />
            ))}
          </Figures>
          <LevelChart table={table} />
          <ShiftSummaryTable table={table} metrics={METRICS} sort={sort} onSort={setSort} />
        </>
      )}
    </ReportPage>
  );
});
