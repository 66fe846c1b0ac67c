import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { useSummary } from '@records/summaries/load-summary';
import { nameIn } from '@records/summaries/summary-table';
import { TRUCKER } from '@session/navigation/perspectives';
import { FinancialRights } from '@session/rights/financial-rights';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { NewlyActiveTruckers } from '../newly-active-truckers';
import { TruckerVolumeRoute } from './trucker-volume.route';

const METRICS = ['shift_count', 'driver_days', 'hours_sum', 'tons_sum'] as const;

export const TruckerVolumeView = routeView(TruckerVolumeRoute, ({ screen }) => {
  const { canUserViewTruckerFinancials } = useService(FinancialRights);
  const organization = monitoredFilter(screen.params);

  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: ['trucker'],
    filters: { ...organization, ...screen.filter },
  });

  return (
    <ReportPage
      title="Trucker Volume"
      subtitle="How much each trucker hauled"
      icon="trucker"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates.' }}
      further={organization.broker && <NewlyActiveTruckers brokerId={organization.broker} />}
    >
      {({ rows, total }) => (
        <>
          <Figures>
            {METRICS.map((metric) => (
              <MetricFigure key={metric} row={total} metric={metric} />
            ))}
          </Figures>
          <DataTable
            title="Truckers"
            isExportable
            rows={rows}
            rowKey={(row) => String(row.trucker)}
            defaultSort={{ by: 'tons_sum', direction: 'descending' }}
            columns={[
              {
                header: 'Trucker',
                value: (row) => nameIn(row, 'trucker'),
                cell: (row) => (
                  <TextLink to={`${TRUCKER}.monitor`} params={{ trucker_id: String(row.trucker) }}>
                    {nameIn(row, 'trucker')}
                  </TextLink>
                ),
                wraps: true,
              },
              ...METRICS.map((metric) => ({
                ...metricColumn(metric, total),
                isWideOnly: metric === 'driver_days',
              })),
              { ...metricColumn('hours_per_driver_day', total), isWideOnly: true },
              {
                ...metricColumn('cost_sum', total),
                isWideOnly: true,
                hidden: !canUserViewTruckerFinancials,
              },
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
