import { observer } from 'mobx-react-lite';
import { MultiSelect, type MultiSelectProps } from './multi-select';
import { type RecordChoices, recordOptions } from './record-options';

export type RecordMultiSelectProps<Item> = Omit<MultiSelectProps<Item>, 'options'> & RecordChoices<Item>;

export const RecordMultiSelect = observer(function RecordMultiSelect<Item>(
  props: RecordMultiSelectProps<Item>,
) {
  // Always list the chosen records, even if the search does not find them. Otherwise, the user could not remove them.
  const records = [...new Set([...props.records, ...(props.value ?? [])])];

  return <MultiSelect<Item> {...props} options={recordOptions({ ...props, records })} />;
});
