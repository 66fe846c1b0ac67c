import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { MaterialSiteOptions } from '@records/option-lists/material-site-options';
import type { MaterialSitesListSite } from '@records/sites/material-sites-list';
import type { FieldProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const MIN_SEARCH_LENGTH = 3;
const SEARCH_PAUSE = 1000;

interface Props extends FieldProps {
  brokerId: Maybe<string>;
  value: Maybe<string>;
  /** Called with null when the user clears the field. */
  onSelect: (site: MaterialSitesListSite | null) => void;
}

/** Offers the branch's sites that are already loaded. After three typed letters, it also searches on the server. */
export const OrderSiteSelect = observer(function OrderSiteSelect({ brokerId, onSelect, ...field }: Props) {
  const options = useService(MaterialSiteOptions);
  const [query, setQuery] = useState('');

  const searchTask = useTask({ policy: 'restartable', captureErrors: true }, function* (text: string): Flow {
    setQuery(text);
    if (text.length < MIN_SEARCH_LENGTH) return;

    yield* sleep(SEARCH_PAUSE);
    yield* options.search({ broker: brokerId, operating_status: 'active', q: text.toLowerCase() });
  });

  const [failure] = searchTask.serverErrors;
  const sites = useService(Store)
    .peekAll('material-sites-list.material-site')
    .filter((site) => site.brokerId === brokerId && containsText(site.name, query));
  const hint = query.length < MIN_SEARCH_LENGTH ? `Type at least ${MIN_SEARCH_LENGTH} characters` : undefined;

  return (
    <Select<string>
      {...field}
      isClearable
      options={sortBy(sites, 'name').map((site) => ({
        value: site.id,
        label: site.name ?? '',
        description: site.materialSupplierName,
      }))}
      selectedLabel={useRecord('material-site', field.value)?.name}
      emptyText={failure ? `Search failed: ${failure.detail}` : hint}
      isLoading={searchTask.isRunning}
      onSearch={(text) => searchTask.start(text.trim())}
      onChange={(id: string | null) => onSelect(sites.find((site) => site.id === id) ?? null)}
    />
  );
});
