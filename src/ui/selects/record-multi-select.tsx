import { observer } from 'mobx-react-lite';
import { MultiSelect, type MultiSelectProps } from './multi-select';
import { type RecordChoices, recordOptions } from './record-options';

export type RecordMultiSelectProps<Item> = Omit<MultiSelectProps<Item>, 'options'> & RecordChoices<Item>;

export const RecordMultiSelect = observer(function RecordMultiSelect<Item>(
  props: RecordMultiSelectProps<Item>,
) {
  // Chosen records that a search or a filter left out stay listed, so that they can be taken off.
  const records = [...new Set([...props.records, ...(props.value ?? [])])];

  return <MultiSelect<Item> {...props} options={recordOptions({ ...props, records })} />;
});
