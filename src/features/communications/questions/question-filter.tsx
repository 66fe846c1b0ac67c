import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { containsText } from '@lib/text/search';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const OPTIONS = {
  created_by: 'createdByOptions',
  asked_by: 'askedByOptions',
  assigned_to: 'assignedToOptions',
} as const;

type FilterKey = keyof typeof OPTIONS;

/** The people who occur among the questions. They are many, so only those who fit the typed text are listed. */
const PersonSelect = observer(function PersonSelect({
  filterKey,
  ...props
}: FilterInputProps & { filterKey: FilterKey }) {
  const store = useService(Store);
  const [text, setText] = useState('');
  const info = useComputedTask([filterKey], ([filterKeys]) =>
    saveValues(store.create('question-model-filter-info'), { filterKeys }),
  );

  const options = (info.value?.[OPTIONS[filterKey]] ?? [])
    .filter(({ id, name }) => id === props.value || (text.trim() && containsText(name, text.trim())))
    .map(({ id, name }) => ({ value: id, label: name }));

  return (
    <Select
      {...props}
      isSearchable
      onSearch={setText}
      options={options}
      emptyText={text.trim() ? 'Nobody by that name' : 'Type a name'}
      {...loadingProps(info)}
    />
  );
});

export const personFilter = (label: string, filterKey: FilterKey): Filter => ({
  label,
  sentAs: filterKey,
  input: (props) => <PersonSelect {...props} filterKey={filterKey} />,
});
