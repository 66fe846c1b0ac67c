import type { Flow } from '@core/tasks/run';
import type { TimeCard } from '@records/time-cards/time-card';
import { observer } from 'mobx-react-lite';
import { changeTimeCardStatus, statusOptionsOf } from './change-time-card-status';
import { StatusActionsCard } from './status-actions-card';

export const TimeCardActions = observer(function TimeCardActions({
  timeCard,
  afterChange,
}: {
  timeCard: TimeCard;
  afterChange?: () => void;
}) {
  return (
    <StatusActionsCard
      model={timeCard}
      statusOptions={statusOptionsOf(timeCard)}
      isCommentable
      history={timeCard.timeCardStatusChanges}
      timeZoneId={timeCard.addressTimeZoneId}
      changeStatus={function* (change): Flow {
        yield* changeTimeCardStatus(timeCard, change);
        afterChange?.();
      }}
    />
  );
});
