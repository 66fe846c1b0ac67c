import { routeView } from '@core/router/route-view';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatNumber } from '@lib/numbers/format-number';
import { mean, medianWithZeros } from '@lib/numbers/statistics';
import { useSummary } from '@records/summaries/load-summary';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { TruckDaysChart } from '../truck-days-chart';
import { driverDaysByRank } from '../volume';
import { TruckDaysDistributionRoute } from './truck-days-distribution.route';

export const TruckDaysDistributionView = routeView(TruckDaysDistributionRoute, ({ screen }) => {
  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: ['date'],
    filters: { managed: true, ...monitoredFilter(screen.params), ...screen.filter },
  });

  return (
    <ReportPage
      title="Truck Days"
      subtitle="For whom the trucks drove"
      icon="trucker"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates.' }}
    >
      {(table) => {
        const counts = driverDaysByRank(table);

        return (
          <>
            <Figures>
              <CardCell label="Days Worked">{formatNumber(counts.length)}</CardCell>
              <CardCell label="Busiest Day" hint="driver days">
                {formatNumber(counts[0])}
              </CardCell>
              <CardCell label="Median Day" hint="driver days">
                {formatNumber(medianWithZeros(counts), { format: '0,0.[0]' })}
              </CardCell>
              <CardCell label="Average Day" hint="driver days">
                {formatNumber(mean(counts), { format: '0,0.[0]' })}
              </CardCell>
            </Figures>
            <Card title="Days by Driver Days" subtitle="How many days saw at least so many drivers at work">
              <CardBody>
                <TruckDaysChart counts={counts} />
              </CardBody>
            </Card>
          </>
        );
      }}
    </ReportPage>
  );
});
