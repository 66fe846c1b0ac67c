import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { formatCurrency } from '@lib/numbers/format-number';
import { parseNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { type Column, type Sort, sortRows } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { useState } from 'react';
import { type ReportedCard, type ReportRow, twoDecimals } from '../report-rows';
import { CardReportRoute } from './card-report.route';

const FIGURE_COLUMNS = ['Rate', 'Units'];

/** Hidden from users who may not see amounts. */
const AMOUNT_COLUMNS = ['Rate', 'Amount', 'Contractor Amount'];

const PHONE_COLUMNS = ['ID', 'Timecard ID', 'Shift Date', 'Job No.'];

export const CardReportView = routeView(CardReportRoute, ({ route, screen, modelTask }) => {
  useRefreshWhileShown(modelTask, { every: WHEN_USER_RETURNS });
  const loaded = modelTask.value ?? [];
  const { headings } = route;
  const [sort, setSort] = useState<Sort>();

  const columns = headings.map((header, index): Column<ReportRow> => {
    const textOf = (row: ReportRow) => row.cells[index];

    if (index === headings.length - 1)
      return {
        header,
        type: 'number',
        value: (row) => row.amount,
        format: { precision: 2 },
        total: totalOf,
      };

    // "missing" may stand in place of a rate, so these are no plain numbers.
    if (FIGURE_COLUMNS.includes(header))
      return {
        header,
        align: 'right',
        isWideOnly: true,
        value: (row) => parseNumber(textOf(row)),
        cell: textOf,
      };

    return {
      header,
      value: textOf,
      isWideOnly: !PHONE_COLUMNS.includes(header),
      className: 'max-w-36 truncate',
    };
  });

  // The PDF has the order of the table. A card with several rows stands where its first row does.
  const columnsOfCards = columns.map(({ header, type, value }): Column<ReportedCard> => ({
    header,
    type,
    value: ({ rows: [first] }) => first && value?.(first),
  }));

  return (
    <ReportPage
      title="Time Card Report"
      icon="time-card"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <Btn
          variant="primary"
          icon="file-download"
          isDisabled={loaded.length === 0}
          isPending={route.pdfTask.isRunning}
          onClick={() => route.pdfTask.start(sortRows(loaded, columnsOfCards, sort))}
        >
          Export PDF
        </Btn>
      }
      from={modelTask}
      isEmpty={(cards) => cards.length === 0}
      empty={
        route.hasDates
          ? { title: 'No time cards', description: 'Try other dates or fewer filters.' }
          : { title: 'Choose the dates to report on' }
      }
    >
      {(cards) => {
        const rows = cards.flatMap((card) => card.rows);
        const showsAmounts = rows.some(({ amount }) => amount !== null);
        const unapprovedCount = cards.filter(({ timeCard }) => timeCard.status !== 'approved').length;

        return (
          <>
            <Figures>
              <CardCell label="Time cards">{cards.length}</CardCell>
              {unapprovedCount > 0 && <CardCell label="Of these not approved">{unapprovedCount}</CardCell>}
              <CardCell label="Hours">{twoDecimals(sumBy(cards, 'hours'))}</CardCell>
              <CardCell label="Held hours">{twoDecimals(sumBy(cards, 'heldHours'))}</CardCell>
              {showsAmounts && <CardCell label="Amount">{formatCurrency(totalOf(rows))}</CardCell>}
            </Figures>
            <DataTable
              title="Time Cards"
              size="sm"
              isExportable
              {...{ rows, sort }}
              onSort={setSort}
              columns={columns.filter(({ header }) => showsAmounts || !AMOUNT_COLUMNS.includes(header))}
            />
          </>
        );
      }}
    </ReportPage>
  );
});

function totalOf(rows: readonly ReportRow[]): number | null {
  return rows.some(({ amount }) => amount === null) ? null : sumBy(rows, 'amount');
}
