import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { FlashMessages } from '@platform/flash/flash-messages';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

/** The server sends a message about the hold. This loads the message with the response, so that the feed shows it. */
export const WITH_BROADCASTS = {
  include: 'job-production-plan-broadcast-messages,job-production-plan-broadcast-messages.created-by',
  meta: { 'job-production-plan': 'default_job_production_plan_broadcast_message_recipients' },
};

interface Props {
  plan: RecordOf<'job-production-plan'>;
  /** Called when the plan is on hold, and when the user cancels. */
  onClose: () => void;
}

export const PutOnHoldForm = observer(function PutOnHoldForm({ plan, onClose }: Props) {
  const flashMessages = useService(FlashMessages);

  const form = useForm({
    model: useFormValues({ comment: '' }),
    *submit({ comment }) {
      yield* saveValues(plan, { isOnHold: true, onHoldComment: comment || null }, WITH_BROADCASTS);
      flashMessages.success('The job production plan was put on hold.');
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Put Plan on Hold" submitLabel="Put on Hold" onClose={onClose}>
      <TextArea
        {...form.field('comment')}
        hint="Why the work waits, and until when. It is sent to the plan’s drivers and crew."
        takesFocus
      />
    </FormDialog>
  );
});
