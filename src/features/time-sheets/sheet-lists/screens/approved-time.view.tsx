import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { sumBy } from '@lib/numbers/statistics';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import type { driverSummaries } from '../driver-days/driver-summaries';
import { ApprovedTimeRoute } from './approved-time.route';

type Summary = ReturnType<typeof driverSummaries>[number];

function hoursColumn(
  header: string,
  key: keyof Summary & `${string}${'M' | 'm'}inutes${string}`,
  isWideOnly = true,
): Column<Summary> {
  return {
    header,
    isWideOnly,
    type: 'number',
    value: (row) => row[key] / 60,
    format: { precision: 2 },
    total: 'sum',
  };
}

export const ApprovedTimeView = routeView(ApprovedTimeRoute, ({ screen, modelTask }) => {
  useRefreshWhileShown(modelTask, { every: WHEN_USER_RETURNS });

  return (
    <ReportPage
      title="Approved Time"
      icon="time-sheet"
      toolbar={<ListFilters screen={screen} />}
      from={modelTask}
      isEmpty={(rows) => rows.length === 0}
      empty={{ title: 'No time sheets in these days' }}
    >
      {(rows) => (
        <>
          <Figures>
            <CardCell label="Approved days">{sumBy(rows, 'dayCount')}</CardCell>
            <CardCell label="Approved time">{formatHoursMinutes(sumBy(rows, 'durationMinutes'))}</CardCell>
            <CardCell label="Awaiting approval">
              {formatHoursMinutes(sumBy(rows, 'minutesAwaitingApproval'))}
            </CardCell>
          </Figures>
          <DataTable
            title="Hours by Driver"
            isExportable
            rows={rows}
            columns={[
              { header: 'Driver', value: (row) => row.name },
              { header: 'Days', type: 'number', value: (row) => row.dayCount, total: 'sum' },
              hoursColumn('Approved', 'durationMinutes', false),
              hoursColumn('Productive', 'productiveMinutes'),
              hoursColumn('Awaiting Approval', 'minutesAwaitingApproval'),
              hoursColumn('Total', 'minutesTotal'),
              {
                header: 'Miles',
                type: 'number',
                value: (row) => row.odometerDistance,
                format: { precision: 2 },
                total: 'sum',
                hidden: sumBy(rows, 'odometerDistance') <= 0,
                isWideOnly: true,
              },
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
