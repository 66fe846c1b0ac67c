import { observer } from 'mobx-react-lite';
import { Checkbox } from '../inputs/checkbox';
import { cn } from '../theme/cn';
import type { RowSelection } from './row-selection';

interface Props<Item> {
  selection: RowSelection<Item>;
  /** The rows that show now. */
  items: readonly Item[];
  /** By default, the label also says how many rows are selected. */
  label?: string;
  isLabelHidden?: boolean;
  className?: string;
}

export const SelectAllBox = observer(function SelectAllBox<Item>({
  selection,
  items,
  label,
  className,
  ...rest
}: Props<Item>) {
  const count = selection.among(items).length;
  const isWhole = count > 0 && count === items.length;

  return (
    <Checkbox
      {...rest}
      className={cn('print:hidden', className)}
      label={label ?? (count > 0 ? `${count} selected` : 'Select all')}
      value={isWhole}
      isIndeterminate={count > 0 && !isWhole}
      isDisabled={items.length === 0}
      onChange={() => (isWhole ? selection.untick(items) : selection.tick(items))}
    />
  );
});
