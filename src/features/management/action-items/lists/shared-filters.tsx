import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { ActionItemMetadata } from '@records/action-items/action-item-metadata';
import type { Filter, FilterHost, FilterInputProps } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions, keyOptions, type Option } from '@ui/selects/option';
import { observer } from 'mobx-react-lite';
import { ALL_STATUSES, nextStatuses } from './filter-rules';

const StatusFilter = observer(function StatusFilter(props: FilterInputProps) {
  const { statuses, metadata } = useService(ActionItemMetadata);
  const chosen = splitCommaList(props.value);

  return (
    <MultiSelect
      {...props}
      {...loadingProps(metadata)}
      options={keyOptions([ALL_STATUSES, ...statuses], formatKey)}
      value={chosen}
      onChange={(picked) => props.onChange(nextStatuses(chosen, picked).join(','))}
    />
  );
});

/**
 * Returns the filters that an organization's list and a user's list share. The client applies them, not the server.
 * `blankStatusLabel` names the items that show while no status is chosen.
 */
export function sharedFilters(blankStatusLabel: (screen: FilterHost) => string) {
  return {
    q: filters.search({ label: 'Search' }),
    statusFilters: {
      label: 'Status',
      input: (props, { screen }) => <StatusFilter {...props} blankLabel={blankStatusLabel(screen)} />,
    },
    kindFilters: filters.choice({
      label: 'Kind',
      isMultiple: true,
      options: (screen) => screen.use(ActionItemMetadata).kinds,
      loadedBy: (screen) => screen.use(ActionItemMetadata).metadata,
    }),

    // Older links still have these two parameters.
    status: { isIgnored: true },
    kind: { isIgnored: true },
  } satisfies Record<string, Filter>;
}

export function responsiblePeopleOf(items: readonly RecordOf<'action-item'>[]): Option<string>[] {
  const people = uniq(compact(items.map((item) => item.responsiblePerson)));

  return idOptions(sortBy(people, 'name'), 'name');
}
