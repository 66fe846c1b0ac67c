import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useFoundRecord } from '@data/loading/use-found-record';
import { Store } from '@data/store/store';
import { whyUnable } from '@lib/hauling/who-can-work';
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

/** The value is one id or, with `isMultiple`, a list of ids. */
export type PickerProps<Name extends RecordName> = Pick<
  SelectLook,
  'blankLabel' | 'isInitiallyOpen' | 'onCreate'
> & {
  /** Returns true for the records to offer. A record that is chosen already always shows. */
  only?: (record: RecordOf<Name>) => boolean;
  /** Shows if `only` leaves no record to offer. It says what the user can do. */
  whenNoneIsLeft?: string;
  /**
   * Loads the list only when the user opens it. Use this for long lists, and for fields that are rarely changed. If several
   * records are chosen, the list may load earlier for their names.
   */
  loadsWhenOpened?: boolean;
} & (
    | (ClearableProps<string> & { isMultiple?: false; picksOnlyOption?: boolean })
    | (InputProps<readonly string[], string[]> & { isMultiple: true })
  );

interface PickerSource<Name extends RecordName> {
  model: Name;
  /** The records, or the load that returns them. */
  from: Loadable<readonly RecordOf<Name>[]> | readonly RecordOf<Name>[];
  labelOf: TextOf<RecordOf<NoInfer<Name>>>;
  descriptionOf?: TextOf<RecordOf<NoInfer<Name>>>;
  /** Returns the heading under which a record is listed. */
  groupOf?: TextOf<RecordOf<NoInfer<Name>>>;
  /** Shows if there are no records at all, as in a new branch. It says where they come from. */
  whenNone?: string;
  /** Searches on the server as the user types. The records that it finds must appear in `from`. */
  search?: { query: (text: string) => Run<unknown>; pause: number };
}

const canSearch = (text: string) => text.trim().length >= MIN_SEARCH_LENGTH;

const asLoaded = <Item,>(value: readonly Item[]): Loadable<readonly Item[]> => ({
  value,
  isLoading: false,
  errors: [],
  retry: () => {},
});

/**
 * Chooses from a list that is still loading. If the load has failed, the field says so, and tries again when the user opens it.
 */
export const RecordPicker = observer(function RecordPicker<Name extends RecordName>(
  props: PickerProps<Name> & PickerSource<Name>,
) {
  const { model, labelOf, descriptionOf, groupOf, only, search } = props;
  const store = useService(Store);
  const [wasOpened, setOpened] = useState(false);
  const chosenIds = props.isMultiple ? (props.value ?? []) : [];
  const isWanted = !props.loadsWhenOpened || wasOpened || chosenIds.some((id) => !store.peek(model, id));
  const source = isWanted ? props.from : [];
  const from = 'retry' in source ? source : asLoaded(source);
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
  // While the list loads, this does not load the chosen record by itself, because the list will contain it. If the store has
  // the record, its name shows at once.
  const isComing = from.isLoading && !(typeof props.value === 'string' && store.peek(model, props.value));
  const chosen = useFoundRecord(model, props.isMultiple || isComing || isNone ? null : props.value);
  const name = chosen.isMissing ? 'Not available' : chosen.record && readText(chosen.record, labelOf);
  // A copy of an earlier plan may name somebody who has left since.
  const whyNotOffered =
    chosen.record && only?.(chosen.record) === false && whyUnable(chosen.record as object);
  const chosenName = whyNotOffered ? `${name ?? ''} (${whyNotOffered.toLowerCase()})` : name;
  const [searchFailure] = searchTask.serverErrors;

  const whenEmpty = from.value?.length === 0 ? props.whenNone : undefined;
  const noneText = from.value && offered.length === 0 ? (whenEmpty ?? props.whenNoneIsLeft) : undefined;
  const typeMore =
    search && !canSearch(searchText) ? `Type at least ${countOf(MIN_SEARCH_LENGTH, 'character')}` : undefined;

  const list = {
    options: search ? matchingOptions(options, searchText) : options,
    emptyText: searchFailure ? `Search failed: ${searchFailure.detail}` : (noneText ?? typeMore),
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

  return <Select<string> {...props} {...list} selectedLabel={isNone ? 'None' : chosenName} />;
});
