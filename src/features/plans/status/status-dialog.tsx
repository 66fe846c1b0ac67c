import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import type { PlanProps } from '@features/plans/frame/plan';
import { JPP_SHOW_META_OPTIONS } from '@features/plans/frame/plan-show-query';
import { planTitle } from '@features/plans/frame/plan-title';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { isBefore } from '@lib/dates/compare-dates';
import { statusAction } from '@lib/labels/status-labels';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { deliveredQuantity, HOW_TO_END_EARLY } from '@records/plans/delivered-quantity';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { CancellationReasonTypeSelect } from './cancellation-reason-type-select';
import { useTimeCardsWarning } from './use-time-cards-warning';

const ENDING = { isDestructive: true, cancelLabel: 'Keep Plan' };
const SHIFTS_END_TOO = 'Tenders and shifts are cancelled where possible, and the people on them are told.';

/** The statuses that call the work off, and what each asks first. */
export const ENDINGS: { [Status in NewStatus]?: Partial<ComponentProps<typeof StatusChangeForm>> } = {
  cancelled: {
    ...ENDING,
    warning: SHIFTS_END_TOO,
    reason: { Picker: CancellationReasonTypeSelect, isRequired: true },
  },
  scrapped: { ...ENDING, reason: { Picker: CancellationReasonTypeSelect, isRequired: false } },
  abandoned: { ...ENDING, warning: SHIFTS_END_TOO },
};

/** The statuses for which the server wants every mix design that a supplier requires. */
const NEEDS_MIX_DESIGNS: readonly NewStatus[] = ['approved', 'unscrapped'];

interface StatusDialogProps extends PlanProps {
  newStatus: NewStatus;
  onClose: () => void;
}

export const StatusDialog = observer(function StatusDialog({ plan, newStatus, onClose }: StatusDialogProps) {
  const store = useService(Store);
  const clock = useService(Clock);
  const { isAdmin, isMemberOfBranch } = useService(SessionUser);
  const isTooEarly = newStatus === 'complete' && isBefore(clock.now(), plan.startAt);
  const timeCardsWarning = useTimeCardsWarning([plan.id], newStatus);

  return (
    <StatusChangeForm
      {...ENDINGS[newStatus]}
      warning={joinPresent([
        ENDINGS[newStatus]?.warning,
        timeCardsWarning,
        tonsWarning([plan], newStatus),
        isTooEarly && 'This job has not begun, and its drivers will read that it is complete.',
        isTooEarly && !isAdmin && !isMemberOfBranch && 'Only the branch can take that back.',
        newStatus === 'scrapped' &&
          'Only the Crew Board can take this back: show scrapped plans there, select this one and change its status.',
      ])}
      action={`${statusAction(newStatus)} Plan`}
      description={planTitle(plan)}
      waiverLabel={
        NEEDS_MIX_DESIGNS.includes(newStatus) ? 'Do not check for required mix designs' : undefined
      }
      submit={({ comment, reasonId, isCheckWaived }) =>
        plan.changeStatusTask.perform({
          newStatus,
          comment,
          skipValidateRequiredMixDesigns: isCheckWaived,
          jobProductionPlanCancellationReasonType: store.peek(
            'job-production-plan-cancellation-reason-type',
            reasonId,
          ),
          meta: JPP_SHOW_META_OPTIONS,
        })
      }
      onClose={onClose}
    />
  );
});

/** For plans that are about to take a status. */
export function tonsWarning(
  plans: readonly Pick<PlanProps['plan'], 'status' | 'tons'>[],
  newStatus: NewStatus,
): string {
  const ended = newStatus in ENDINGS ? plans.filter(({ status }) => status === 'approved') : [];
  const delivered = deliveredQuantity(sumBy(ended, 'tons'));

  return delivered && `${delivered} have been delivered, which reports then leave out. ${HOW_TO_END_EARLY}`;
}
