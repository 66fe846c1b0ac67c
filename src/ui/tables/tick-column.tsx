import type { RowSelection } from '../selection/row-selection';
import { SelectBox } from '../selection/select-box';
import type { Column } from './column';

interface Options<Item> {
  selection: RowSelection<Item>;
  /** What a row is called in the label of its box, such as "ticket 1042". */
  nameOf: (item: Item) => string;
  hidden?: boolean;
}

/** Returns a first column with a box for each row, so that the user can select rows and change them together. */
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
