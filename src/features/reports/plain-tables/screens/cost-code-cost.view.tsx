import { routeView } from '@core/router/route-view';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { CostCodeCostRoute } from './cost-code-cost.route';

export const CostCodeCostView = routeView(CostCodeCostRoute, ({ screen, modelTask }) => (
  <ReportPage
    title="Trucking Cost by Cost Code"
    icon="report"
    toolbar={<ListFilters screen={screen} />}
    from={modelTask}
    isEmpty={(rows) => rows.length === 0}
    empty={{
      title: 'No trucking was booked',
      description: 'Time cards that are split over cost codes show here.',
    }}
  >
    {(rows) => (
      <>
        <Figures>
          <CardCell label="Cost" hint="Without cards that have no cost code">
            {formatCurrency(sumBy(rows, 'cost'))}
          </CardCell>
          <CardCell label="Hours">{formatNumber(sumBy(rows, 'hours'), { type: 'hours' })}</CardCell>
          <CardCell label="Cost Codes">{formatNumber(rows.length)}</CardCell>
        </Figures>
        <DataTable
          title="Cost Codes"
          isExportable
          rows={sortByDescending(rows, 'cost')}
          rowKey={(row) => row.code}
          columns={[
            { header: 'Cost Code', value: (row) => row.code },
            {
              header: 'Description',
              value: (row) => row.description,
              wraps: true,
            },
            {
              header: 'Hours',
              type: 'number',
              format: { type: 'hours' },
              value: (row) => row.hours,
              total: 'sum',
              isWideOnly: true,
            },
            {
              header: 'Cost',
              type: 'number',
              format: { type: 'currency' },
              value: (row) => row.cost,
              total: 'sum',
            },
          ]}
        />
      </>
    )}
  </ReportPage>
));
