import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { useFoundRecord } from '@data/loading/use-found-record';
import type { FilterInputProps } from '@ui/filters/filter';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

/** Chooses any user by name. The search starts with the third letter. */
export const UserSearch = observer(function UserSearch(props: FilterInputProps) {
  const queryAll = useService(QueryAll);

  const { records, ...search } = useServerSearch(
    (name) =>
      queryAll.perform('quick-menu.search.user', {
        sort: '-created-at',
        fields: { users: 'name' },
        filter: { name },
      }),
    { loadsAll: false, debounce: 600 },
  );

  return (
    <Select<string>
      {...props}
      {...search}
      options={idOptions(records, 'name')}
      selectedLabel={useFoundRecord('user', props.value).record?.name}
    />
  );
});
