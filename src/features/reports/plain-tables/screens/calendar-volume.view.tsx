/*
 * Loads a shift summary for the chosen dates and grouping, and shows its totals and one row per
 * day, month or year. The grouping decides which of date, year and month a row carries, and the
 * two helpers at the end read a row's date and label from whichever are there.
 */
import { routeView } from '@core/router/route-view';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatDay } from '@lib/dates/format-in-zone';
import { padTwoDigits } from '@lib/numbers/number-texts';
import { useSummary } from '@records/summaries/load-summary';
import type { SummaryRow } from '@records/summaries/summary-table';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { CalendarVolumeRoute } from './calendar-volume.route';

export const CalendarVolumeView = routeView(CalendarVolumeRoute, ({ screen }) => {
  // The query follows the screen state: the period sets the dates, the levels set the grouping,
  // and the page's parameters narrow it to what is being monitored.
  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: screen.levels,
    filters: monitoredFilter(screen.params),
  });

  return (
    <ReportPage
      title="Calendar Volume"
      subtitle="How many tons and shifts each day had"
      icon="calendar-days"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'Nothing was hauled', description: 'Choose other dates.' }}
    >
      {({ rows, total }) => (
        <>
          <Figures>
            <MetricFigure row={total} metric="tons_sum" />
            <MetricFigure row={total} metric="shift_count" />
          </Figures>
          <DataTable
            title="Tons by Date"
            isExportable
            rows={rows}
            columns={[
              { header: 'Date', value: dateOf, cell: labelOf },
              metricColumn('tons_sum', total),
              metricColumn('shift_count', total),
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});

/**
 * Gives every row a full date, so that all groupings sort in calendar order. Year 2024 with month
 * 3 becomes '2024-03-01', and year 2024 alone becomes '2024-01-01'.
 */
const dateOf = (row: SummaryRow) =>
  String(row.date ?? `${row.year ?? ''}-${padTwoDigits(Number(row.month ?? 1))}-01`);

/**
 * Shows only as much of the date as the row stands for, since dateOf fills in a first day or month
 * that was not in the data.
 */
function labelOf(row: SummaryRow): string {
  if (row.date) return formatDay(dateOf(row), 'ddd, ll');

  // A row without a month is a whole year, so the made-up January is not shown.
  return row.month ? formatDay(dateOf(row), 'MMMM YYYY') : String(row.year);
}
