import type { EstimateSet } from '@features/projects/figures/project-figures';
import type { Maybe } from '@lib/values/presence';
import type { HasActualAmounts } from '@records/projects/has-actual-amounts';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { ProfitTotals, SetTotal } from './profit-totals';

/** The amounts that the table can show. */
export const AMOUNTS = {
  totalRevenue: { label: 'Revenue', actual: 'actualRevenueAmount' },
  totalCost: { label: 'Cost', actual: 'actualCostAmount' },
  profit: { label: 'Profit', actual: 'actualProfitAmount' },
} as const satisfies Partial<Record<keyof SetTotal, { label: string; actual: keyof HasActualAmounts }>>;

export type Amount = keyof typeof AMOUNTS;

export interface ProfitRow extends ProfitTotals {
  /** The record with the actual amounts. */
  record?: Maybe<HasActualAmounts>;
}

interface Props {
  label: string;
  /** The headings of the names, and of the parts into which a row unfolds. */
  levels: readonly [string, string?];
  rows: readonly ProfitRow[];
  sets: readonly EstimateSet[];
  amount: Amount;
  hasActuals?: boolean;
}

const DOLLARS = { type: 'number', format: { format: '$0,0' } } as const;

/** Shows one amount in every estimate set, side by side. A row unfolds to show its parts. */
export const ProfitTable = observer(function Table(props: Props): ReactNode {
  const { label, levels, rows, sets, amount, hasActuals } = props;
  const [level, partLevel] = levels;
  const amountOf = (row: ProfitRow, set: EstimateSet) =>
    row.totals.find(({ estimateSetId }) => estimateSetId === set.id)?.[amount];

  const columns: Column<ProfitRow>[] = [
    { header: level, wraps: true, value: ({ name }) => name },
    ...sets.map((set): Column<ProfitRow> => ({
      key: set.id,
      header: set.name ?? 'Unnamed set',
      ...DOLLARS,
      // A phone has room for one set only, so it shows the bid.
      isWideOnly: !set.isBid,
      value: (row) => amountOf(row, set),
      total: 'sum',
    })),
    {
      header: 'Actual',
      ...DOLLARS,
      hidden: !hasActuals,
      value: ({ record }) => record?.[AMOUNTS[amount].actual],
      total: 'sum',
    },
  ];

  return (
    <DataTable
      aria-label={label}
      size={partLevel ? undefined : 'sm'}
      isInset={!partLevel}
      rows={rows}
      columns={columns}
      details={
        partLevel
          ? {
              labelOf: ({ name }) => name,
              render: (row) => (
                <ProfitTable
                  label={`${label}: ${row.name}`}
                  levels={[partLevel]}
                  rows={row.parts}
                  {...{ sets, amount }}
                />
              ),
            }
          : undefined
      }
    />
  );
});
