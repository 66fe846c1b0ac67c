import { routeView } from '@core/router/route-view';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import type { ForecastDay } from '../forecast-day';
import { ForecastTables } from '../forecast-tables';
import { useForecast } from '../use-forecast';
import { TruckingForecastRoute } from './trucking-forecast.route';

const SERIES = [
  { window: 'day', label: 'Day', color: 'orange' },
  { window: 'night', label: 'Night', color: 'blue' },
] as const;

export const TruckingForecastView = routeView(TruckingForecastRoute, ({ screen }) => {
  const { selectedTime, params, period } = screen;
  const forecast = useForecast({ ...period, filter: { ...monitoredFilter(params), ...screen.filter } });
  const series = SERIES.filter(({ window }) => window === selectedTime);
  const shown = series.length > 0 ? series : SERIES;

  return (
    <ReportPage
      title="Trucking Forecast"
      subtitle="How many trucks the plans ask for, day by day"
      icon="calendar"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <Btn icon="refresh" aria-label="Refresh" isPending={forecast.isComputing} onClick={forecast.retry} />
      }
      from={forecast}
      isEmpty={(days) => days.every((day) => day.total === 0)}
      empty={{ title: 'No trucks are planned', description: 'Choose other dates, or clear a filter.' }}
    >
      {(days) => (
        <>
          <Figures>
            <CardCell label="Trucks">{formatNumber(sumBy(days, 'total'))}</CardCell>
            <CardCell label="By Day">{formatNumber(sumBy(days, 'day'))}</CardCell>
            <CardCell label="By Night">{formatNumber(sumBy(days, 'night'))}</CardCell>
            <BusiestDate days={days} />
          </Figures>
          {days.length > 1 && (
            <Card title="Trucks by Date">
              <CardBody>
                <BarChart
                  items={days}
                  nameOf={({ date }) => formatDay(date, 'MMM D')}
                  xLabel="Date"
                  yLabel="trucks"
                  series={shown.map(({ window, ...each }) => ({
                    ...each,
                    value: (day: ForecastDay) => day[window],
                  }))}
                />
              </CardBody>
            </Card>
          )}
          <ForecastTables
            days={days}
            windows={series.length > 0 ? series.map(({ window }) => window) : undefined}
          />
        </>
      )}
    </ReportPage>
  );
});

function BusiestDate({ days }: { days: readonly ForecastDay[] }) {
  const busiest = days.toSorted((a, b) => b.total - a.total)[0];

  return (
    <CardCell label="Busiest Date" hint={busiest && `${busiest.total} trucks`}>
      {formatDay(busiest?.date, 'MMM D')}
    </CardCell>
  );
}
