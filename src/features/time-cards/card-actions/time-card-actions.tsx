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
  const statusOptions = statusOptionsOf(timeCard);
  const mayAddRates = timeCard.isUserAdmin || timeCard.isUserBranchMember;

  return (
    <StatusActionsCard
      model={timeCard}
      statusOptions={statusOptions}
      isCommentable
      history={timeCard.timeCardStatusChanges}
      timeZoneId={timeCard.addressTimeZoneId}
      optionLabel={
        mayAddRates && statusOptions.includes('approved')
          ? 'On approval, add missing rates at zero'
          : undefined
      }
      changeStatus={function* ({ newStatus, comment, isOptionChosen }): Flow {
        const rates = newStatus === 'approved' ? { createZeroPpuMissingRates: isOptionChosen } : {};
        yield* changeTimeCardStatus(timeCard, { newStatus, comment, ...rates });
        afterChange?.();
      }}
    />
  );
});
