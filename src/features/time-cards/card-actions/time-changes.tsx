import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { minutesBetween } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import { isPresent, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import type { TimeCardTimeChange } from '@records/time-cards/time-card-time-change';
import type {
  TIME_CHANGES_ATTRIBUTE_NAMES,
  TimeChangesAttributes,
} from '@records/time-cards/time-changes-attributes';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TimeChangeForm } from './time-change-form';

const MINUTES_OF_HALF_A_DAY = 720;

/** Lists the time changes of a card. While the card is locked, the user can ask for another. */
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
  const { id: cardId, isEditable, startAt, endAt, downMinutes } = timeCard;
  // If a colleague has changed the times of a locked card, the reloaded card shows them. So this list must show who did it. The times of
  // other cards are left out, because a form may be changing them.
  const lockedTimes = !isEditable && [startAt, endAt, downMinutes];
  const changes = useComputedTask([cardId, lockedTimes], ([id]) =>
    queryAll.perform('time-card-time-change', {
      filter: { time_card: id },
      include: 'created-by',
    }),
  );

  const timeOn = (time: Maybe<Date>, format = 'lll') =>
    formatDateTime(time, format, { timeZone: zoneOf(timeCard) });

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
            title={describeTimeChange(change.timeChangesAttributes, timeOn, timesBefore(change, timeCard))}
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

type Times = Partial<Pick<TimeChangesAttributes, (typeof TIME_CHANGES_ATTRIBUTE_NAMES)[number]>>;

/** The card's own times, unless the change has replaced them already. */
export function timesBefore(
  { isProcessed }: Pick<TimeCardTimeChange, 'isProcessed'>,
  card: Maybe<TimeCard>,
): Times {
  if (!card || isProcessed) return {};

  const { startAt, endAtDate: endAt, downMinutes, submittedTravelMinutes } = card;
  return { startAt, endAt, downMinutes, submittedTravelMinutes };
}

/**
 * Describes a change: "Start Jun 4, 2024 7:00 AM · 30min down". With `before`, it also says the difference: "End 1:30 PM → 1:45
 * PM (+15min)". A 0 is named too, because it takes minutes off the card.
 */
export function describeTimeChange(
  { startAt, endAt, downMinutes, submittedTravelMinutes: travel }: Times,
  timeOn: (at: Maybe<Date>, format?: string) => string,
  before: Times = {},
): string {
  function instant(label: string, to: Maybe<Date>, from: Maybe<Date>) {
    const minutes = to && from ? Math.round(minutesBetween(from, to)) : 0;
    if (!to || minutes === 0) return to && `${label} ${timeOn(to)}`;

    const format = Math.abs(minutes) < MINUTES_OF_HALF_A_DAY ? 'LT' : 'lll';
    const difference = `${minutes > 0 ? '+' : ''}${formatHoursMinutes(minutes)}`;
    return `${label} ${timeOn(from, format)} → ${timeOn(to, format)} (${difference})`;
  }

  function duration(label: string, to: Maybe<number>, from: Maybe<number>) {
    const isNew = isPresent(from) && from !== to;
    return (
      isPresent(to) &&
      `${formatHoursMinutes(to)} ${label}${isNew ? ` (was ${formatHoursMinutes(from)})` : ''}`
    );
  }

  return joinPresent(
    [
      instant('Start', startAt, before.startAt),
      instant('End', endAt, before.endAt),
      duration('down', downMinutes, before.downMinutes),
      duration('travel', travel, before.submittedTravelMinutes),
    ],
    ' · ',
  );
}
