import { routeView } from '@core/router/route-view';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatNumber } from '@lib/numbers/format-number';
import { padTwoDigits } from '@lib/numbers/number-texts';
import { sumBy } from '@lib/numbers/statistics';
import { useSummary } from '@records/summaries/load-summary';
import type { MetricKey } from '@records/summaries/metrics';
import { figureIn, nameIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { ProfitabilityRoute } from './profitability.route';

const DOLLARS = { type: 'currency|0' } as const;
const FIGURES: readonly MetricKey[] = ['revenue_sum', 'cost_sum', 'tons_sum', 'hours_sum', 'shift_count'];
const HEADERS: Record<string, string> = {
  customer: 'Customer',
  job_number: 'Job Number',
  trucker: 'Trucker',
};
const MAX_BARS = 14;

const revenueOf = (row: SummaryRow) => figureIn(row, 'revenue_sum') ?? 0;
const marginOf = (row: SummaryRow) => revenueOf(row) - (figureIn(row, 'cost_sum') ?? 0);

export const ProfitabilityView = routeView(ProfitabilityRoute, ({ screen }) => {
  const summary = useSummary('shift-summary', {
    ...screen.period,
    groupBy: [...screen.groupingKeys],
    filters: { broker: screen.params.branch_id, ...screen.filter },
  });

  return (
    <ReportPage
      title="Profitability"
      subtitle="What hauling brought in, less what it cost"
      icon="dollar-sign"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows, total }) => rows.length === 0 && !figureIn(total, 'shift_count')}
      empty={{ title: 'No shifts', description: 'Choose other dates, or clear a filter.' }}
    >
      {(table) => <Report table={table} />}
    </ReportPage>
  );
});

function Report({ table }: { table: SummaryTable }) {
  const { levels, total } = table;
  const isByMonth = levels.includes('month');
  const groups = table.rows.length === 0 && total ? [total] : table.rows;
  const rows = isByMonth ? groups : sortByDescending(groups, revenueOf);
  const shown = isByMonth ? rows : rows.slice(0, MAX_BARS);

  const names: Column<SummaryRow>[] = isByMonth
    ? [{ header: 'Month', value: (row) => monthOf(row), cell: (row) => formatDay(monthOf(row), 'MMMM YYYY') }]
    : levels.map((level) => ({
        header: HEADERS[level] ?? level,
        value: (row) => nameIn(row, level) || 'Not set',
        wraps: true,
      }));

  const nameOf = (row: SummaryRow) =>
    isByMonth
      ? formatDay(monthOf(row), 'MMM YY')
      : levels.map((level) => nameIn(row, level) || 'Not set').join(', ');

  return (
    <>
      <Figures>
        <CardCell label="Revenue">{dollars(sumBy(rows, revenueOf))}</CardCell>
        <MetricFigure row={total} metric="cost_sum" />
        <CardCell label="Margin">{dollars(sumBy(rows, marginOf))}</CardCell>
        <MetricFigure row={total} metric="tons_sum" />
      </Figures>

      {shown.length > 1 && (
        <Card
          title="Revenue and Cost"
          subtitle={shown.length < rows.length && `The largest ${shown.length} of ${rows.length}`}
        >
          <CardBody>
            <BarChart
              items={shown}
              nameOf={nameOf}
              xLabel={isByMonth ? 'Month' : names.map(({ header }) => header).join(', ')}
              yLabel="dollars"
              format={DOLLARS}
              series={[
                { label: 'Revenue', color: 'blue', value: revenueOf },
                { label: 'Cost', color: 'grey-light', value: (row) => figureIn(row, 'cost_sum') },
              ]}
            />
          </CardBody>
        </Card>
      )}

      <DataTable
        title="Profitability"
        isExportable
        rows={rows}
        columns={[
          ...names,
          ...FIGURES.map((metric) => ({
            ...metricColumn(metric, total),
            isWideOnly: metric !== 'revenue_sum',
          })),
          { header: 'Margin', type: 'number', format: DOLLARS, value: marginOf, total: 'sum' },
        ]}
      />
    </>
  );
}

const dollars = (value: number) => formatNumber(value, DOLLARS);

const monthOf = (row: SummaryRow) => `${row.year ?? ''}-${padTwoDigits(Number(row.month))}-01`;
