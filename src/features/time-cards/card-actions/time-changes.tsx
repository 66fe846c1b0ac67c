import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { joinPresent } from '@lib/text/join';
import { isPresent, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import type { TimeChangesAttributes } from '@records/time-cards/time-changes-attributes';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TimeChangeForm } from './time-change-form';

/** The changes that were asked for on a card, and the way to ask for another while the card is locked. */
export const TimeChanges = observer(function TimeChanges({
  timeCard,
  canChange = false,
}: {
  timeCard: TimeCard;
  canChange?: boolean;
}) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();
  const [isChanging, setIsChanging] = useState(false);
  const changes = useComputedTask(timeCard.id, function* (id) {
    return yield* queryAll.perform('time-card-time-change', {
      filter: { time_card: id },
      include: 'created-by',
    });
  });

  const timeOn = (time: Maybe<Date>) => formatDateTime(time, 'lll', { timeZone: timeCard.addressTimeZoneId });

  return (
    <Card
      title="Time Changes"
      icon="clock"
      actions={
        canChange &&
        !isChanging && (
          <Btn size="sm" icon="edit" onClick={() => setIsChanging(true)}>
            Change Times
          </Btn>
        )
      }
    >
      {isChanging && (
        <CardBody>
          <TimeChangeForm
            timeCard={timeCard}
            skipTimeCardNotEditable
            onCancel={() => setIsChanging(false)}
            afterSave={() => {
              setIsChanging(false);
              changes.retry();
            }}
          />
        </CardBody>
      )}
      <LoadedList
        aria-label="Time changes"
        from={changes}
        empty={{ title: 'The times have not been changed' }}
      >
        {(change) => (
          <ListItem
            title={describeTimeChange(change.timeChangesAttributes, timeOn)}
            subtitle={joinPresent([change.createdBy?.name, timeOn(change.createdAt)], ' · ')}
            aside={!change.isProcessed && <Badge>Not processed</Badge>}
          >
            <p className="wrap-anywhere whitespace-pre-line text-ink-muted">{change.comment}</p>
          </ListItem>
        )}
      </LoadedList>
    </Card>
  );
});

/** A 0 is named too: it takes minutes off the card. */
export function describeTimeChange(
  { startAt, endAt, downMinutes, submittedTravelMinutes: travel }: TimeChangesAttributes,
  timeOn: (at: Maybe<Date>) => string,
): string {
  return joinPresent(
    [
      startAt && endAt
        ? `${timeOn(startAt)} – ${timeOn(endAt)}`
        : (startAt && `Start ${timeOn(startAt)}`) || (endAt && `End ${timeOn(endAt)}`),
      isPresent(downMinutes) && `${downMinutes} min down`,
      isPresent(travel) && `${travel} min travel`,
    ],
    ' · ',
  );
}
