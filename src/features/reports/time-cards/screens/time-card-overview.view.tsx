import { routeView } from '@core/router/route-view';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter, monitoredLevel } from '@features/reports/monitors/monitored';
import { formatKey } from '@lib/labels/key-labels';
import { useSummary } from '@records/summaries/load-summary';
import { nameIn } from '@records/summaries/summary-table';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { FailedPart } from '@ui/states/failed-part';
import { DataTable } from '@ui/tables/data-table';
import { MetricDefinitions, TIME_CARD_METRICS, TIME_CARD_METRICS_ON_PHONES } from '../metric-definitions';
import { PlannerMetrics } from '../planner-metrics';
import { TimeCardOverviewRoute } from './time-card-overview.route';

const TYPING_PAUSE_MS = 500;
const HEADLINES = TIME_CARD_METRICS.slice(0, 4);

export const TimeCardOverviewView = routeView(TimeCardOverviewRoute, ({ screen }) => {
  const { period, params, splitBy } = screen;
  const organization = monitoredFilter(params);
  const level = monitoredLevel(params);
  const filters = { ...screen.filter, ...organization, managed: true, expects_time_cards: true };

  const split = useSummary('shift-summary', { ...period, groupBy: [splitBy], filters }, TYPING_PAUSE_MS);
  const overview = useSummary('shift-summary', { ...period, groupBy: [level], filters }, TYPING_PAUSE_MS);
  // `current` is empty while other days or filters load. Otherwise the old totals would look like the new ones.
  const { value: present, isLoading } = overview.current;
  const whole = present && (present.rows.find((row) => String(row[level]) === organization[level]) ?? {});

  return (
    <ReportPage
      title="Time Card Overview"
      subtitle="How soon time cards are submitted and approved"
      icon="time-card"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      from={split}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts that expect time cards', description: 'Choose other dates.' }}
      further={
        <>
          {params.customer_id && <PlannerMetrics customerId={params.customer_id} />}
          <MetricDefinitions />
        </>
      }
    >
      {({ levels: [shown = splitBy], rows }) => (
        <>
          <FailedPart from={overview} />
          <Figures>
            {HEADLINES.map((metric) => (
              <MetricFigure key={metric} row={whole} {...{ metric, isLoading }} />
            ))}
          </Figures>
          <DataTable
            title={`Time Cards by ${formatKey(shown)}`}
            isExportable
            rows={rows}
            rowKey={(row) => String(row[shown])}
            defaultSort={{ by: 'name', direction: 'ascending' }}
            columns={[
              {
                key: 'name',
                header: formatKey(shown),
                value: (row) => nameIn(row, shown) || 'Not set',
                wraps: true,
              },
              ...TIME_CARD_METRICS.map((metric) => ({
                ...metricColumn(metric, whole),
                isWideOnly: !TIME_CARD_METRICS_ON_PHONES.includes(metric),
              })),
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
