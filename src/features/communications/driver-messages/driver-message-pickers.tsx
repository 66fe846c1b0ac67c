import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DriverMessages } from './driver-messages';

const SEARCH_PAUSE = 500;

/** Lets the user choose the drivers whose messages to watch. */
export const WatchedDriversPicker = observer(function WatchedDriversPicker() {
  const { driverIds, watch } = useService(DriverMessages);
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const [foundIds, setFoundIds] = useState<readonly string[]>([]);

  const offered = store.peekAll('user').filter(({ id }) => driverIds.includes(id) || foundIds.includes(id));

  return (
    <RecordPicker
      isMultiple
      label="Drivers to watch"
      blankLabel="Type a name"
      model="user"
      from={sortBy(offered, 'name')}
      labelOf="name"
      value={driverIds}
      onChange={watch}
      search={{
        pause: SEARCH_PAUSE,
        query: (name) =>
          queryAll.perform('user', {
            filter: { name, 'not-id': driverIds.join(','), is_driver: true },
            onPageLoad: (users) => setFoundIds((ids) => [...ids, ...users.map(({ id }) => id)]),
          }),
      }}
    />
  );
});

/** Narrows the messages to days with these truckers. */
export const TruckersPicker = observer(function TruckersPicker() {
  const { truckerIds, narrowTo } = useService(DriverMessages);
  const queryAll = useService(QueryAll);
  const held = useService(Store)
    .peekAll('trucker')
    .filter(({ isNew, companyName }) => !isNew && companyName);

  return (
    <RecordPicker
      isMultiple
      label="Only with these truckers"
      blankLabel="All truckers"
      model="trucker"
      from={sortBy(held, 'companyName')}
      labelOf="companyName"
      value={truckerIds}
      onChange={narrowTo}
      search={{
        pause: SEARCH_PAUSE,
        query: (name) =>
          queryAll.perform('trucker', {
            filter: {
              'company-name': name,
              'is-broker-active': true,
              'not-id': held
                .filter(({ id, companyName }) => !truckerIds.includes(id) && containsText(companyName, name))
                .map(({ id }) => id)
                .join(','),
            },
          }),
      }}
    />
  );
});
