import { toggled } from '@lib/lists/membership';
import { Checkbox } from '@ui/inputs/checkbox';
import type { Column } from '@ui/tables/column';

interface Options<Item> {
  ticked: readonly Item[];
  onChange: (ticked: Item[]) => void;
  /** Names the row in the label of its box. */
  labelOf: (item: Item) => string;
}

/** A table's first column, for choosing the rows of a bulk action. */
export function tickColumn<Item>({ ticked, onChange, labelOf }: Options<Item>): Column<Item> {
  return {
    header: 'Selected',
    isHeaderHidden: true,
    ignoreInDocExport: true,
    className: 'w-0',
    cell: (item) => (
      <Checkbox
        label={`Select ${labelOf(item)}`}
        isLabelHidden
        value={ticked.includes(item)}
        onChange={() => onChange(toggled(ticked, item))}
      />
    ),
  };
}
