import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { type IObservableValue, observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, type ReactNode, useMemo, useState } from 'react';
import { Checkbox } from '../inputs/checkbox';
import { ModeBar } from '../page/mode-bar';
import type { Column } from './column';
import { DataTable } from './data-table';

interface Props<Item extends object> extends ComponentProps<typeof DataTable<Item>> {
  /** What a row is: "ticket". */
  noun: string;
  nameOf: (item: Item) => Maybe<string>;
  /** Whoever may not change the rows sees only how many there are. */
  canSelect?: boolean;
  /** Stands beside "Select all". */
  controls?: ReactNode;
  /** The buttons of the bar that is there while rows are selected, with the dialogs that they open. */
  bulkActions: (selected: readonly Item[], clear: () => void) => ReactNode;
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
  const [ticked] = useState(() => observable.box<readonly Item[]>([], { deep: false }));
  const selected = rows.filter((row) => ticked.get().includes(row));
  const clear = () => ticked.set([]);

  // The same columns after each tick, so that no other row is drawn again.
  const allColumns = useMemo(
    (): Column<Item>[] => [
      {
        header: 'Select',
        isHeaderHidden: true,
        hidden: !canSelect,
        cell: (item) => <SelectRow {...{ ticked, item }} label={`Select ${noun} ${nameOf(item) ?? ''}`} />,
      },
      ...columns,
    ],
    [canSelect, columns, nameOf, noun, ticked],
  );

  const total = countOf(rows.length, noun);

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        {canSelect ? (
          <Checkbox
            label={`Select all ${total}`}
            value={selected.length === rows.length}
            isIndeterminate={selected.length > 0 && selected.length < rows.length}
            onChange={() => ticked.set(selected.length === rows.length ? [] : rows)}
          />
        ) : (
          total
        )}
        {controls}
      </div>

      <DataTable {...table} columns={allColumns} />

      {selected.length > 0 && (
        <ModeBar label={`Selected ${noun}s`} onDone={clear}>
          <span className="font-medium">{countOf(selected.length, noun)} selected</span>
          {bulkActions(selected, clear)}
        </ModeBar>
      )}
    </div>
  );
});

const SelectRow = observer(function SelectRow<Item>({
  ticked,
  item,
  label,
}: {
  ticked: IObservableValue<readonly Item[]>;
  item: Item;
  label: string;
}) {
  return (
    <Checkbox
      isLabelHidden
      label={label}
      value={ticked.get().includes(item)}
      onChange={() => ticked.set(toggled(ticked.get(), item))}
    />
  );
});
