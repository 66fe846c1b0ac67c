import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { colorFromString } from '@lib/colors/color-from-string';
import { dayOf } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { themeColors } from '@session/layout/theme-colors';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { BarChart } from '@ui/charts/bar-chart';
import { LineChart } from '@ui/charts/line-chart';
import { ServerErrors } from '@ui/errors/server-errors';
import { ReportPage } from '@ui/reports/report-page';
import { Select } from '@ui/selects/select';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { daysByRelease, formatDateRangeLabel, isWorkday, rangeOptions, periodsOf } from '../periods';
import { calculateGPSByBroker, gpsScore, POOR_SCORE } from '../tracked-share';
import { GpsMonitorRoute } from './gps-monitor.route';

interface Branch {
  id: string;
  name: string;
}

const WHITE = /^(#fff(fff)?|white)$/i;

export const GpsMonitorView = routeView(GpsMonitorRoute, ({ route, modelTask }) => {
  const zone = readersZone(useService(Clock));
  const isDarkMode = useService(SessionUser).isDarkMode;
  const periods = periodsOf(route.today);

  const shareColumn = (header: string, rows?: readonly SummaryRow[], key = header): Column<Branch> => ({
    key,
    header,
    type: 'number',
    value: ({ id }) => rows && calculateGPSByBroker(rows, id),
    cell: ({ id }) => rows && `${calculateGPSByBroker(rows, id)}%`,
  });
  const rangeColumn = (days: DayRange, rows?: readonly SummaryRow[], key?: string) =>
    shareColumn(formatDateRangeLabel(days), rows, key);

  return (
    <ReportPage
      title="GPS Monitor"
      subtitle="For how much of their shifts the drivers' positions came in"
      icon="monitor"
      from={modelTask}
      isEmpty={({ weekByDay }) => weekByDay.length === 0}
      empty={{ title: 'No shifts', description: 'No managed shift of the last week expects a time card.' }}
    >
      {({ weekByDay, monthByDay, previousMonth, week, previousWeek, branches, releases, errors }) => {
        const brokers = sortBy(
          uniqBy(
            weekByDay.flatMap((row) =>
              row.broker ? [{ id: String(row.broker), name: nameIn(row, 'broker') }] : [],
            ),
            'id',
          ),
          'name',
        );
        const dates = uniq(weekByDay.map((row) => String(row.date)))
          .filter(isWorkday)
          .toSorted()
          .toReversed();

        const trend: { label: string; rows?: readonly SummaryRow[]; date?: string }[] = [
          { label: formatDay(periods.previousMonth.startOn, 'MMMM'), rows: previousMonth },
          { label: 'Last 7 days', rows: week },
          ...dates.toReversed().map((date) => ({ label: date, rows: weekByDay, date })),
        ];

        const colorOf = ({ id, name }: Branch) => {
          const own = branches.find((branch) => branch.id === id)?.primaryColor || 'black';
          return themeColors(WHITE.test(own) ? colorFromString(name, { hex: true }) : own, isDarkMode)
            .primaryTextColor;
        };

        return (
          <>
            <ServerErrors heading="Some figures are missing" errors={errors} onRetry={modelTask.retry} />
            <DataTable
              title="Tracked Hours by Branch"
              isExportable
              rows={brokers}
              actions={
                <Select
                  label="Add a period"
                  isLabelHidden
                  size="sm"
                  blankLabel="Add a period"
                  options={rangeOptions(route.today)}
                  value={null}
                  onChange={(value) => {
                    if (value) route.loadSelectedRangeData.start(value);
                  }}
                  isLoading={route.loadSelectedRangeData.isRunning}
                />
              }
              columns={[
                { header: 'Branch', value: ({ name }) => name },
                shareColumn('Last 7 Days', week),
                shareColumn('7 Days Before', previousWeek),
                rangeColumn(periods.previousMonth, previousMonth, 'previousMonth'),
                ...route.additionalSummaries.map(({ days, rows }, index) =>
                  rangeColumn(days, rows, String(index)),
                ),
              ]}
            />

            {monthByDay && (
              <Card title={`Normalized GPS Scores for ${formatDay(route.today, 'MMMM YYYY')}`}>
                <CardBody>
                  <BarChart
                    items={brokers}
                    nameOf={({ name }) => name}
                    xLabel="Branch"
                    yLabel="score"
                    format={{ precision: 2 }}
                    series={[
                      {
                        label: 'Normalized GPS Score',
                        color: 'blue',
                        colorOf: ({ id }) => (gpsScore(monthByDay, id).score < POOR_SCORE ? 'red' : 'blue'),
                        value: ({ id }) => gpsScore(monthByDay, id).score,
                      },
                    ]}
                    detailsOf={({ id }) => {
                      const { share, shifts } = gpsScore(monthByDay, id);
                      return [
                        `GPS Tracked %: ${formatNumber(100 * share, { precision: 2 })}%`,
                        `Shifts: ${formatNumber(shifts)}`,
                      ];
                    }}
                  />
                </CardBody>
              </Card>
            )}

            {brokers.map((broker) => (
              <Card key={broker.id} title={broker.name}>
                <CardBody>
                  <LineChart
                    label={`Tracked share of ${broker.name}`}
                    labels={trend.map(({ label }) => label)}
                    yLabel="% tracked"
                    series={[
                      {
                        label: 'Tracked %',
                        color: colorOf(broker),
                        values: trend.map(({ rows, date }) =>
                          rows ? calculateGPSByBroker(rows, broker.id, date) : null,
                        ),
                      },
                    ]}
                  />
                </CardBody>
              </Card>
            ))}

            {releases && (
              <Card title="App Releases" subtitle="The newest release on each day of the last week">
                {daysByRelease(
                  dates,
                  releases.flatMap(({ gitTag, buildNumber, createdAt }) =>
                    createdAt ? [{ gitTag, buildNumber, createdOn: dayOf(createdAt, zone) }] : [],
                  ),
                ).map(({ release, dates: days }) => (
                  <CardRow
                    key={release.buildNumber}
                    label={joinPresent([release.gitTag, release.buildNumber && `(${release.buildNumber})`])}
                  >
                    {days.map((date) => formatDay(date, 'ddd, MMM D')).join(' · ')}
                  </CardRow>
                ))}
              </Card>
            )}
          </>
        );
      }}
    </ReportPage>
  );
});
