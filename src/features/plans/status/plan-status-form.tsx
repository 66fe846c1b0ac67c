import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { warningOfEarlyCompletion } from '@features/plans/summary/early-completion';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { statusAction } from '@lib/labels/status-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { StartingPlan } from '@records/plans/plan-start';
import type { StatusChange } from '@records/plans/status/change-status';
import { CALLED_OFF_STATUSES } from '@records/plans/status/plan-statuses';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import type { Step } from '@ui/forms/step';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { CancellationReasonTypeSelect } from './cancellation-reason-type-select';
import { describeLosses } from './describe-losses';

const SHIFTS_END_TOO = 'Tenders and shifts are cancelled where possible, and the people on them are told.';
/** The server refuses a plan without the mix designs that its suppliers require. The user can switch this check off. */
const MIX_DESIGNS = { waiverLabel: 'Do not check for required mix designs' };

const QUESTIONS: { [Status in NewStatus]?: Partial<ComponentProps<typeof StatusChangeForm>> } = {
  approved: MIX_DESIGNS,
  unscrapped: MIX_DESIGNS,
  cancelled: { reason: { Picker: CancellationReasonTypeSelect, isRequired: true } },
  scrapped: { reason: { Picker: CancellationReasonTypeSelect, isRequired: false } },
  abandoned: { waiverLabel: 'Do not notify anyone' },
};

interface Props {
  plans: readonly (StartingPlan &
    Pick<RecordOf<'job-production-plan'>, 'id' | 'jobName' | 'jobNumber' | 'tons'>)[];
  newStatus: NewStatus;
  change: (change: StatusChange) => Step;
  onClose: () => void;
}

/** Asks the user to confirm a new status of one or more plans. */
export const PlanStatusForm = observer(function PlanStatusForm({ plans, newStatus, change, onClose }: Props) {
  const store = useService(Store);
  const action = `${statusAction(newStatus)} ${plans.length > 1 ? countOf(plans.length, 'Plan') : 'Plan'}`;
  const isEnding = CALLED_OFF_STATUSES.has(newStatus);
  const { reason, ...question } = QUESTIONS[newStatus] ?? {};
  // The list of reasons may be empty, or fail to load. The user can cancel the plan all the same.
  const hasReasons = store.peekAll('job-production-plan-cancellation-reason-type').length > 0;
  // A template without a day has no shifts.
  const endsShifts = newStatus !== 'scrapped' && plans.some(({ startOn }) => startOn);
  const losses = useComputedTask(
    plans.map(({ id }) => id),
    function* (): Flow<string> {
      return isEnding ? yield* describeLosses(store, plans, newStatus) : '';
    },
  );
  // Drivers check in while the user is still on the phone about the rain.
  useRefreshWhileShown(losses);
  // The user must be able to read what is lost before the button appears.
  if (isEnding && !losses.isLoaded) return <LoadingDialog title={action} from={losses} onClose={onClose} />;

  return (
    <StatusChangeForm
      {...question}
      reason={reason && { ...reason, isRequired: reason.isRequired && hasReasons }}
      {...(isEnding && { isDestructive: true, cancelLabel: plans.length > 1 ? 'Keep Plans' : 'Keep Plan' })}
      warning={joinPresent([
        isEnding && (losses.value || (endsShifts && SHIFTS_END_TOO)),
        newStatus === 'scrapped' && 'Only a manager can take this back, on the Crew Board.',
        newStatus === 'complete' && warningOfEarlyCompletion(store, plans),
      ])}
      action={action}
      description={plans.map(formatDayOfJob).join(' · ')}
      submit={({ comment, reasonId, isCheckWaived }) =>
        change({
          newStatus,
          comment,
          isWaived: isCheckWaived,
          jobProductionPlanCancellationReasonType: store.peek(
            'job-production-plan-cancellation-reason-type',
            reasonId,
          ),
        })
      }
      onClose={onClose}
    />
  );
});
