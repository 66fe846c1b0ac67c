import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { MultiSelect } from '@ui/selects/multi-select';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { CertificationCreditLine as Line } from './credit-lines';

const MONEY = { type: 'number', format: { type: 'currency' }, total: 'sum' } as const;
const WRAPS = { wraps: true, className: 'max-w-64' };

const jobNumberOf = ({ timeCard }: Line) => timeCard.jobProductionPlan?.jobNumber;
const truckerOf = ({ timeCard }: Line) => timeCard.trucker?.companyName;
const trailerOf = ({ timeCard }: Line) => timeCard.trailer?.number;
const hoursOf = ({ timeCard }: Line) => timeCard.totalHours;

const FILTERS = Object.entries({ 'Job numbers': jobNumberOf, Truckers: truckerOf, Trailers: trailerOf });

const COLUMNS: Column<Line>[] = [
  { header: 'Date', value: (line) => line.date, cell: (line) => formatDay(line.date) },
  { header: 'Job Number', value: jobNumberOf, isWideOnly: true },
  {
    header: 'Job',
    value: ({ timeCard }) => timeCard.jobProductionPlan?.jobName,
    ...WRAPS,
    isWideOnly: true,
  },
  { header: 'Trucker', value: truckerOf, ...WRAPS },
  { header: 'Trailer', value: trailerOf, isWideOnly: true },
  {
    header: 'Hours',
    type: 'number',
    value: hoursOf,
    format: { precision: 2 },
    total: 'sum',
    isWideOnly: true,
  },
  { header: 'Cost', value: (line) => line.costAmount, ...MONEY, isWideOnly: true },
  {
    header: 'Multiplier',
    type: 'number',
    value: (line) => line.multiplierValue,
    format: { precision: 2 },
    isWideOnly: true,
  },
  { header: 'Credit', value: (line) => line.creditAmount, ...MONEY },
  {
    header: 'Materials',
    value: ({ timeCard }) => timeCard.jobProductionPlan?.materials,
    ...WRAPS,
    isWideOnly: true,
  },
  {
    header: 'Plate',
    isWideOnly: true,
    value: ({ timeCard: { tractor } }) =>
      joinPresent([tractor?.plateJurisdictionCode, tractor?.plateNumber], ' '),
  },
];

/** Shows the report's totals and lines. The filters offer only values that occur in them. */
export const CreditTable = observer(function CreditTable({ lines }: { lines: readonly Line[] }) {
  const [chosen, setChosen] = useState<Record<string, string[]>>({});

  const shown = lines.filter((line) =>
    FILTERS.every(([label, textOf]) => !chosen[label]?.length || chosen[label].includes(textOf(line) ?? '')),
  );

  return (
    <div className="flex flex-col gap-4">
      <Card>
        <CardCells>
          <CardCell label="Time cards">{formatNumber(shown.length)}</CardCell>
          <CardCell label="Hours">{formatNumber(sumBy(shown, hoursOf), { precision: 2 })}</CardCell>
          <CardCell label="Cost">{formatCurrency(sumBy(shown, 'costAmount'))}</CardCell>
          <CardCell label="Credit">{formatCurrency(sumBy(shown, 'creditAmount'))}</CardCell>
        </CardCells>
      </Card>

      <div className="grid max-w-3xl gap-2 sm:grid-cols-3 print:hidden">
        {FILTERS.map(([label, textOf]) => (
          <MultiSelect
            key={label}
            label={label}
            size="sm"
            blankLabel="All"
            options={sortBy(
              uniq(compact(lines.map(textOf))).map((value) => ({ value, label: value })),
              'label',
            )}
            value={chosen[label] ?? []}
            onChange={(values) => setChosen({ ...chosen, [label]: values })}
          />
        ))}
      </div>

      <DataTable
        title="Credited Time Cards"
        isExportable
        size="sm"
        rows={shown}
        rowKey={(line) => line.timeCard.id}
        columns={COLUMNS}
        defaultSort={{ by: 'Date', direction: 'ascending' }}
        emptyText="No time card matches these filters."
      />
    </div>
  );
});
