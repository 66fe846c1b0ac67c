import { Card } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';

interface Props<Item> {
  title: string;
  rows: readonly Item[];
  columns: readonly Column<Item>[];
  emptyTitle: string;
}

/** An exportable table, in the order in which its rows start. */
export function ReportTable<Item extends { id: string }>({ emptyTitle, ...table }: Props<Item>) {
  if (table.rows.length === 0)
    return (
      <Card title={table.title}>
        <EmptyState isCompact title={emptyTitle} />
      </Card>
    );

  return <DataTable {...table} isExportable defaultSort={{ by: 'Start', direction: 'ascending' }} />;
}
