import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { RECORD_CHOICES, type RecordChoiceKey } from './choices';

interface Props {
  kind: RecordChoiceKey;
  value: string;
  onChange: (id: string) => void;
}

/**
 * Offers the records that came with the tickets. A chosen record that is missing in the store is loaded, so that its name shows.
 */
export const RecordChoice = observer(function RecordChoice({ kind, value, onChange }: Props) {
  const { label, type, shown } = RECORD_CHOICES[kind];
  const store = useService(Store);
  const { isLoading } = useComputedTask(value, function* (id) {
    if (id && !store.peek(type, id)) yield* store.use(QueryAll).perform(type, { filter: { id } });
  });
  const options = store
    .peekAll(type)
    .map((record) => ({ value: record.id, label: (record.getValue(shown) as string | null) ?? 'Unnamed' }));

  return (
    <Select<string>
      {...{ label, value, isLoading }}
      isClearable
      blankLabel="All"
      options={sortBy(options, 'label')}
      onChange={(id) => onChange(id ?? '')}
    />
  );
});
