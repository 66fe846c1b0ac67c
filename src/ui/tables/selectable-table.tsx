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
  /** What one row is called, such as "ticket". */
  noun: string;
  nameOf: (item: Item) => Maybe<string>;
  /** If false, the user sees only how many rows there are. */
  canSelect?: boolean;
  /** Further controls beside "Select all". */
  controls?: ReactNode;
  /** Returns the buttons of the bar that shows while rows are selected, and the dialogs that they open. */
  bulkActions: (selected: readonly Seen<Item>[], clear: () => void) => ReactNode;
}

/** A table whose rows can be selected and changed together. If a row leaves the table, it is no longer selected. */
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

  // Keep the same columns after each tick. Otherwise, all rows would be drawn again.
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
