import { figureIn } from '@records/summaries/summary-table';
import { BtnGrp } from '@ui/buttons/btn-grp';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { useState } from 'react';
import type { Week } from './volume';

const WHOLE = { precision: 0 };

const VIEWS = [
  { value: 'both', label: 'Both' },
  { value: 'hours', label: 'Hours' },
  { value: 'tons', label: 'Tons' },
] as const;

const weekName = ({ row }: Week) => `Week ${row.week ?? ''}, ${row.year ?? ''}`;

/** Shows the hours and tons of each week, and the totals of the year up to that week. */
export function WeeklyTable({ weeks }: { weeks: readonly Week[] }) {
  const [view, setView] = useState<(typeof VIEWS)[number]['value']>('both');

  const figures = (unit: 'hours' | 'tons', header: string): Column<Week>[] => {
    const column = `${unit}_sum`;
    const shared = { type: 'number', format: WHOLE, hidden: view !== 'both' && view !== unit } as const;

    return [
      {
        ...shared,
        header,
        value: ({ row }) => figureIn(row, column),
        total: 'sum',
      },
      {
        ...shared,
        header: `Running ${header}`,
        value: (week) => (unit === 'hours' ? week.hoursSoFar : week.tonsSoFar),
        isWideOnly: view === 'both',
      },
    ];
  };

  return (
    <DataTable
      title="Hours and Tons by Week"
      isExportable
      rows={weeks}
      rowKey={weekName}
      actions={
        <BtnGrp aria-label="Shown figures" size="sm" options={VIEWS} selected={view} onSelect={setView} />
      }
      columns={[
        {
          header: 'Week',
          value: ({ row }) => Number(row.year) * 100 + Number(row.week),
          cell: weekName,
        },
        ...figures('hours', 'Hours'),
        ...figures('tons', 'Tons'),
      ]}
    />
  );
}
