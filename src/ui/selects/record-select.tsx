import type { ClearableProps } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';
import { readText } from './option';
import { type RecordChoices, recordOptions } from './record-options';
import { Select, type SelectLook } from './select';

export type RecordSelectProps<Item> = ClearableProps<Item> &
  RecordChoices<Item> &
  SelectLook & { picksOnlyOption?: boolean };

/** A select whose value is the record itself. To hold an id instead, give `Select` some `idOptions`. */
export const RecordSelect = observer(function RecordSelect<Item>(props: RecordSelectProps<Item>) {
  return (
    <Select<Item>
      {...props}
      options={recordOptions(props)}
      selectedLabel={props.value ? readText(props.value, props.labelOf) : null}
    />
  );
});
