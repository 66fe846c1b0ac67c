import { routeView } from '@core/router/route-view';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { ContractorTonsRoute } from './contractor-tons.route';

const WHOLE = { precision: 0 };
const tonsOf = (row: SummaryRow) => figureIn(row, 'tons_sum') ?? 0;

export const ContractorTonsView = routeView(ContractorTonsRoute, ({ screen, modelTask }) => (
  <ReportPage
    title="Tons per Contractor"
    icon="ton"
    toolbar={<ListFilters screen={screen} />}
    from={modelTask}
    isEmpty={({ rows }) => rows.length === 0}
    empty={{
      title: 'No plans',
      description: 'Approved and complete plans that are measured in tons show here.',
    }}
  >
    {({ rows }) => {
      const total = sumBy(rows, tonsOf);

      return (
        <>
          <Figures>
            <CardCell label="Tons">{formatNumber(total, WHOLE)}</CardCell>
            <CardCell label="Contractors">{formatNumber(rows.length)}</CardCell>
          </Figures>
          <DataTable
            title="Contractors"
            isExportable
            rows={sortByDescending(rows, tonsOf)}
            columns={[
              {
                header: 'Contractor',
                value: (row) => nameIn(row, 'contractor') || 'Not set',
                wraps: true,
              },
              { header: 'Tons', type: 'number', format: WHOLE, value: tonsOf, total: 'sum' },
              {
                header: 'Share',
                type: 'number',
                format: { format: '0%' },
                value: (row) => (total > 0 ? tonsOf(row) / total : null),
              },
            ]}
          />
        </>
      );
    }}
  </ReportPage>
));
