import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { UserSourcedPlan } from '@records/user-sourced-tickets/user-sourced-haul';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { RECORD_CHOICES, type RecordChoiceKey } from './choices';

/** The server's filters by name. */
const NAME_FILTERS: Partial<Record<RecordChoiceKey, string>> = {
  customer: 'companyName',
  trucker: 'companyName',
};

interface Props {
  kind: RecordChoiceKey;
  value: string;
  onChange: (id: string) => void;
  blankLabel?: string;
  /** If this is given, a typed name is searched for among all records of the branch. */
  searchedBranchId?: string;
}

/**
 * Offers the records that came with the tickets. A chosen record that is missing in the store is loaded, so that its name shows.
 */
export const RecordChoice = observer(function RecordChoice(props: Props) {
  const { kind, value, onChange, blankLabel = 'All', searchedBranchId } = props;
  const { label, type, shown } = RECORD_CHOICES[kind];
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const formatWhen = useFormatWhen();
  const chosen = useComputedTask(value, function* (id) {
    if (id && !store.peek(type, id)) yield* queryAll.perform(type, { filter: { id } });
  });

  const held = store.peekAll(type);
  const { records: found, ...search } = useServerSearch(function* (typed): Flow<typeof held> {
    if (!typed) return held;

    const byName = { [NAME_FILTERS[kind] ?? 'q']: typed.toLowerCase() };
    return yield* queryAll.perform(type, { filter: { broker: searchedBranchId, ...byName } });
  });

  const nameOf = (record: (typeof held)[number]) => (record.getValue(shown) as string | null) ?? 'Unnamed';
  const chosenRecord = store.peek(type, value);
  const options = (searchedBranchId ? found : held).map((record) => ({
    value: record.id,
    label: nameOf(record),
    // A job has the same name on each of its days.
    description: record instanceof UserSourcedPlan ? formatWhen(record.startOn) : null,
  }));

  return (
    <Select<string>
      {...{ label, value, blankLabel }}
      {...(searchedBranchId && search)}
      isLoading={chosen.isLoading || (!!searchedBranchId && search.isLoading)}
      isClearable
      options={sortBy(options, 'label')}
      selectedLabel={chosenRecord && nameOf(chosenRecord)}
      onChange={(id) => onChange(id ?? '')}
    />
  );
});
