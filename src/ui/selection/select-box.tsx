import { observer } from 'mobx-react-lite';
import { Checkbox } from '../inputs/checkbox';
import type { RowSelection } from './row-selection';

interface Props<Item> {
  selection: RowSelection<Item>;
  item: Item;
  /** What the row is called, such as "ticket 1042". */
  name: string;
}

export const SelectBox = observer(function SelectBox<Item>({ selection, item, name }: Props<Item>) {
  return (
    <Checkbox
      label={`Select ${name}`}
      isLabelHidden
      className="print:hidden"
      value={selection.has(item)}
      onChange={() => selection.toggle(item)}
    />
  );
});
