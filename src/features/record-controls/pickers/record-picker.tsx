import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import type { ClearableProps, InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { type Option, readText, type TextOf } from '@ui/selects/option';
import { matchingOptions } from '@ui/selects/option-rows';
import { Select, type SelectLook } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const MIN_SEARCH_LENGTH = 2;

/** A picker holds one id, or with `isMultiple` a list of ids. */
export type PickerProps<Name extends RecordName> = Pick<SelectLook, 'blankLabel' | 'onCreate'> & {
  /** Narrows what is offered. A record that is chosen already still shows. */
  only?: (record: RecordOf<Name>) => boolean;
  /** For a long list, or one that few change: it is not asked for before. The names of several that are chosen still need it. */
  loadsWhenOpened?: boolean;
} & (
    | (ClearableProps<string> & { isMultiple?: false; picksOnlyOption?: boolean })
    | (InputProps<readonly string[], string[]> & { isMultiple: true })
  );

interface PickerSource<Name extends RecordName> {
  model: Name;
  /** The load that brings the records, or those that are at hand. */
  from: Loadable<readonly RecordOf<Name>[]> | readonly RecordOf<Name>[];
  labelOf: TextOf<RecordOf<NoInfer<Name>>>;
  descriptionOf?: TextOf<RecordOf<NoInfer<Name>>>;
  /** Lists those of one group together. */
  groupOf?: TextOf<RecordOf<NoInfer<Name>>>;
  /** Says where the records come from while there are none at all, as in a new branch. */
  whenNone?: string;
  /** Asks the server for more matches as the user types. They must turn up in `from`. */
  search?: { query: (text: string) => Run<unknown>; pause: number };
}

const canSearch = (text: string) => text.trim().length >= MIN_SEARCH_LENGTH;

const atHand = <Item,>(value: readonly Item[]): Loadable<readonly Item[]> => ({
  value,
  isLoading: false,
  errors: [],
  retry: () => {},
});

/** A select over a list that loads. A failed load says so, and opening it tries again. */
export const RecordPicker = observer(function RecordPicker<Name extends RecordName>(
  props: PickerProps<Name> & PickerSource<Name>,
) {
  const { model, labelOf, descriptionOf, groupOf, only, search } = props;
  const store = useService(Store);
  const [wasOpened, setOpened] = useState(false);
  const chosenIds = props.isMultiple ? (props.value ?? []) : [];
  const isWanted = !props.loadsWhenOpened || wasOpened || chosenIds.some((id) => !store.peek(model, id));
  const source = isWanted ? props.from : [];
  const from = 'retry' in source ? source : atHand(source);
  const [searchText, setSearchText] = useState('');

  const searchTask = useTask({ policy: 'restartable', captureErrors: true }, function* (text: string): Flow {
    if (!search || !canSearch(text)) return;

    yield* sleep(search.pause);
    yield* search.query(text);
  });

  const optionOf = (record: RecordOf<Name>): Option<string> => ({
    value: record.id,
    label: readText(record, labelOf),
    isName: true,
    description: descriptionOf && readText(record, descriptionOf),
    group: groupOf && readText(record, groupOf),
  });

  const offered = (from.value ?? []).filter((record) => !only || only(record));
  const records = new Set([...offered, ...compact(chosenIds.map((id) => store.peek(model, id)))]);
  const options = (groupOf ? sortBy([...records], (record) => readText(record, groupOf)) : [...records]).map(
    optionOf,
  );

  const isNone = props.value === 'none' || props.value === 'null';
  // While the list loads, the chosen record is not fetched by itself: the list will contain it. If the store has the record, its
  // name shows at once.
  const isComing = from.isLoading && !(typeof props.value === 'string' && store.peek(model, props.value));
  const chosen = useRecord(model, props.isMultiple || isComing || isNone ? null : props.value);
  const [searchFailure] = searchTask.serverErrors;

  const noneText = from.value?.length === 0 ? props.whenNone : undefined;
  const missingText =
    search && !canSearch(searchText) ? `Type at least ${countOf(MIN_SEARCH_LENGTH, 'character')}` : noneText;

  const list = {
    options: search ? matchingOptions(options, searchText) : options,
    emptyText: searchFailure ? `Search failed: ${searchFailure.detail}` : missingText,
    ...loadingProps(from),
    isLoading: from.isLoading || searchTask.isRunning,
    onOpen: () => {
      setOpened(true);
      from.retry();
    },
    onSearch:
      search &&
      ((text: string) => {
        setSearchText(text);
        searchTask.start(text.trim());
      }),
  };

  if (props.isMultiple)
    return (
      <MultiSelect<string>
        {...props}
        {...list}
        onCommit={() => {
          setSearchText('');
          props.onCommit?.();
        }}
      />
    );

  return (
    <Select<string>
      {...props}
      {...list}
      selectedLabel={isNone ? 'None' : chosen && readText(chosen, labelOf)}
    />
  );
});
