import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { BRANCH } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DriverMessages } from './driver-messages';

const SEARCH_PAUSE = 500;
const heldList = <Item,>(value: readonly Item[]) => ({
  value,
  isLoading: false,
  errors: [],
  retry: () => {},
});

/** Chooses whose messages to watch, and lists them. */
export const DriverMessagesCard = observer(function DriverMessagesCard() {
  const watch = useService(DriverMessages);
  const formatDateTime = useFormatDateTime();
  const { messages, unseen, lastUpdatedAt, shouldNotify, shouldNotifyWithSound } = watch;

  return (
    <Card
      title="Driver messages"
      icon="comment"
      subtitle={lastUpdatedAt && `Last checked at ${formatDateTime(lastUpdatedAt, 'LT')}`}
      actions={
        unseen.length > 0 && (
          <Btn size="sm" onClick={watch.markAllAsSeen}>
            Mark All as Seen
          </Btn>
        )
      }
    >
      <CardBody className="grid grid-cols-1 gap-4">
        <WatchedDriversPicker />
        <TruckersPicker />
        <div className="flex flex-wrap gap-x-8 gap-y-2">
          <Switch label="Notify me" value={shouldNotify} onChange={watch.toggleShouldNotify} />
          <Switch
            label="With a sound"
            value={shouldNotifyWithSound}
            onChange={watch.toggleShouldNotifyWithSound}
          />
        </div>
      </CardBody>

      <List aria-label="Driver messages" size="sm">
        {messages.map((message) => {
          const day = message.truckerShiftSet;

          return (
            <ListItem
              key={message.id}
              tone={unseen.includes(message) ? 'blue' : undefined}
              link={
                day?.brokerId
                  ? {
                      to: `${BRANCH}.driver-days.show`,
                      params: { branch_id: day.brokerId, trucker_shift_set_id: day.id },
                    }
                  : undefined
              }
              title={message.body}
              subtitle={
                <Facts
                  of={[
                    message.createdBy?.name,
                    day?.trucker?.companyName,
                    formatDateTime(message.createdAt, 'LT'),
                  ]}
                />
              }
            />
          );
        })}
      </List>
    </Card>
  );
});

const WatchedDriversPicker = observer(function WatchedDriversPicker() {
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
      from={heldList(sortBy(offered, 'name'))}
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

const TruckersPicker = observer(function TruckersPicker() {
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
      from={heldList(sortBy(held, 'companyName'))}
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
