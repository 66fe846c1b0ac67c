import { useService } from '@core/services/use-service';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { BRANCH } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { TruckersPicker, WatchedDriversPicker } from './driver-message-pickers';
import { DriverMessages } from './driver-messages';

/** Chooses whose messages to watch, and lists them. */
export const DriverMessagesCard = observer(function DriverMessagesCard() {
  const watch = useService(DriverMessages);
  const formatDateTime = useFormatDateTime();
  const formatWhen = useFormatWhen();
  const { messages, unseen, lastUpdatedAt, shouldNotify, shouldNotifyWithSound, updateLastSeenAt } = watch;

  useEffect(updateLastSeenAt, [updateLastSeenAt]);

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

      <ServerErrors
        heading="The messages could not be checked"
        errors={watch.loadTask.serverErrors}
        onRetry={watch.watchTask.start}
        className="m-gutter"
      />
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
                  of={[message.createdBy?.name, day?.trucker?.companyName, formatWhen(message.createdAt)]}
                />
              }
            />
          );
        })}
      </List>
    </Card>
  );
});
