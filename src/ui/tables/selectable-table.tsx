import type { Seen } from '@data/persistence/recheck';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, type ReactNode, useMemo } from 'react';
import { ModeBar } from '../page/mode-bar';
import { SelectAllBox } from '../selection/select-all-box';
import { useRowSelection } from '../selection/use-row-selection';
import type { Column } from './column';
import { DataTable } from './data-table';
import { tickColumn } from './tick-column';

interface Props<Item extends object> extends ComponentProps<typeof DataTable<Item>> {
  /** Names one row: "ticket". */
  noun: string;
  nameOf: (item: Item) => Maybe<string>;
  /** A user who may not change the rows sees only how many there are. */
  canSelect?: boolean;
  /** Stands beside "Select all". */
  controls?: ReactNode;
  /** The buttons of the bar that is there while rows are selected, with the dialogs that they open. */
  bulkActions: (selected: readonly Seen<Item>[], clear: () => void) => ReactNode;
}

/** A table whose rows can be changed together. A row that leaves the table leaves the selection too. */
export const SelectableTable = observer(function SelectableTable<Item extends object>({
  noun,
  nameOf,
  canSelect = true,
  controls,
  bulkActions,
  columns,
  ...table
}: Props<Item>) {
  const { rows } = table;
  const selection = useRowSelection<Item>(noun);
  const selected = selection.among(rows);

  // The same columns after each tick, so that no other row is drawn again.
  const allColumns = useMemo(
    (): Column<Item>[] => [
      tickColumn({ selection, nameOf: (item) => `${noun} ${nameOf(item) ?? ''}`, hidden: !canSelect }),
      ...columns,
    ],
    [canSelect, columns, nameOf, noun, selection],
  );

  const total = countOf(rows.length, noun);

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        {canSelect ? (
          <SelectAllBox selection={selection} items={rows} label={`Select all ${total}`} />
        ) : (
          total
        )}
        {controls}
      </div>

      {selected.length > 0 && (
        <ModeBar label={`Selected ${noun}s`} onDone={selection.clear}>
          <span className="font-medium">{countOf(selected.length, noun)} selected</span>
          {bulkActions(selected, selection.clear)}
        </ModeBar>
      )}

      <DataTable {...table} columns={allColumns} />
    </div>
  );
});
