import { routeView } from '@core/router/route-view';
import { MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter, monitoredLevel } from '@features/reports/monitors/monitored';
import { useSummary } from '@records/summaries/load-summary';
import { figureIn } from '@records/summaries/summary-table';
import { Card, CardBody } from '@ui/cards/card';
import { BarChart } from '@ui/charts/bar-chart';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { Loaded } from '@ui/states/loaded';
import { ContractorTable } from '../contractor-table';
import { weeksWithRunningTotals } from '../volume';
import { WeeklyTable } from '../weekly-table';
import { TruckingVolumeRoute } from './trucking-volume.route';

const HEADLINES = ['shift_count', 'driver_days', 'hours_sum', 'tons_sum', 'hours_per_driver_day'] as const;

export const TruckingVolumeView = routeView(TruckingVolumeRoute, ({ screen }) => {
  const { params, period } = screen;
  const organization = monitoredFilter(params);
  const level = monitoredLevel(params);
  const filters = { is_stockpiling: 'false', ...organization, ...screen.filter };

  const metrics = useSummary('shift-summary', { ...period, groupBy: [level], filters });
  const weekly = useSummary('shift-summary', { ...period, groupBy: ['year', 'week'], filters });

  return (
    <ReportPage
      title="Trucking Volume"
      subtitle="How much was hauled, week by week"
      icon="ton"
      toolbar={
        <>
          <ListFilters screen={screen} />
          <p className="w-full text-sm text-ink-muted">Without the hauls that only move a stockpile.</p>
        </>
      }
      from={weekly}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates, or clear a filter.' }}
      further={weekly.value?.rows.length !== 0 && <ContractorTable {...{ period, filters }} />}
    >
      {(table) => {
        const weeks = weeksWithRunningTotals(table);

        return (
          <>
            <Loaded from={metrics}>
              {({ rows }) => (
                <Figures>
                  {HEADLINES.map((metric) => (
                    <MetricFigure
                      key={metric}
                      row={rows.find((row) => String(row[level]) === organization[level])}
                      metric={metric}
                    />
                  ))}
                </Figures>
              )}
            </Loaded>
            {weeks.length > 1 && (
              <Card title="Tons by Week">
                <CardBody>
                  <BarChart
                    items={weeks}
                    nameOf={({ row }) => `${row.year ?? ''} W${row.week ?? ''}`}
                    xLabel="Week"
                    yLabel="tons"
                    format={{ precision: 0 }}
                    series={[{ label: 'Tons', color: 'blue', value: ({ row }) => figureIn(row, 'tons_sum') }]}
                  />
                </CardBody>
              </Card>
            )}
            <WeeklyTable weeks={weeks} />
          </>
        );
      }}
    </ReportPage>
  );
});
