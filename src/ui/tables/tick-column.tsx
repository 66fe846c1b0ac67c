import type { RowSelection } from '../selection/row-selection';
import { SelectBox } from '../selection/select-box';
import type { Column } from './column';

interface Options<Item> {
  selection: RowSelection<Item>;
  /** Names a row in the label of its box: "ticket 1042". */
  nameOf: (item: Item) => string;
  hidden?: boolean;
}

/** A table's first column, for choosing the rows of a bulk action. */
export function tickColumn<Item>({ selection, nameOf, hidden }: Options<Item>): Column<Item> {
  return {
    header: 'Selected',
    isHeaderHidden: true,
    ignoreInDocExport: true,
    hidden,
    className: 'w-px',
    cell: (item) => <SelectBox selection={selection} item={item} name={nameOf(item)} />,
  };
}
