import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { Store } from '@data/store/store';
import { CancellationReasonTypeSelect } from '@features/plans/status/cancellation-reason-type-select';
import { capitalize } from '@lib/text/casing';
import { type NewStatus, PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import type { PlanProps } from '../plan';
import { JPP_SHOW_META_OPTIONS } from '../plan-show-query';

/** These call the work off. */
export const ENDINGS: readonly NewStatus[] = ['cancelled', 'scrapped', 'abandoned'];

interface StatusDialogProps extends PlanProps {
  newStatus: NewStatus;
  onClose: () => void;
}

export const StatusDialog = observer(function StatusDialog({ plan, newStatus, onClose }: StatusDialogProps) {
  const store = useService(Store);
  const action = `${capitalize(PLAN_TRANSITIONS[newStatus].verb)} Plan`;
  const isEnding = ENDINGS.includes(newStatus);
  const takesReason = newStatus === 'cancelled' || newStatus === 'scrapped';

  const form = useForm({
    model: useFormValues<{ comment: string; reasonId: string | null }>({ comment: '', reasonId: null }),
    rules: () => ({ reasonId: newStatus === 'cancelled' && validates.presence({ description: 'Reason' }) }),
    submit: ({ comment, reasonId }) =>
      plan.changeStatusTask.perform({
        newStatus,
        comment: comment.trim() || null,
        jobProductionPlanCancellationReasonType: store.peek(
          'job-production-plan-cancellation-reason-type',
          reasonId,
        ),
        meta: JPP_SHOW_META_OPTIONS,
      }),
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title={action}
      description={plan.formattedJobName}
      submitLabel={action}
      submittingLabel="Saving"
      cancelLabel={isEnding ? 'Keep Plan' : undefined}
      isDestructive={isEnding}
      onClose={onClose}
    >
      {(newStatus === 'cancelled' || newStatus === 'abandoned') && (
        <AlertBox tone="yellow" size="sm">
          Its tenders and shifts are cancelled where possible, and the people on them are told.
        </AlertBox>
      )}
      {takesReason && <CancellationReasonTypeSelect {...form.field('reasonId', { label: 'Reason' })} />}
      <TextArea {...form.field('comment')} hint="Shown in the plan’s activity." takesFocus={!takesReason} />
    </FormDialog>
  );
});
