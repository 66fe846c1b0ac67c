import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SUMMARY_MAX_LENGTH } from '@records/plans/messages/job-production-plan-broadcast-message';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { RadioGroup } from '@ui/inputs/radio-group';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { PlanRecipients, type PlanRecipientsProps } from './plan-recipients';
import { recipientsAmong, userIdOf } from './recipients';

interface BroadcastFormProps extends PlanRecipientsProps {
  planId: string;
  afterSend?: () => void;
}

/** Sends a message to everybody on a plan, or to some of them. */
export const BroadcastForm = observer(function BroadcastForm({
  planId,
  afterSend,
  ...chooser
}: BroadcastFormProps) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const { defaultRecipients, selectedUserIds, onSelectUserIds } = chooser;

  const values = useFormValues({
    summary: '',
    message: '',
    isChoosingRecipients: selectedUserIds.length > 0,
  });
  const recipients = values.isChoosingRecipients
    ? recipientsAmong(defaultRecipients, selectedUserIds)
    : defaultRecipients;

  const form = useForm({
    model: values,
    rules: () => ({
      summary: validates.length({ max: SUMMARY_MAX_LENGTH }),
      message: validates.presence(),
      // The server may take an empty list to mean everybody.
      isChoosingRecipients: validates.inline(() => recipients.length > 0 || 'There is nobody to send it to.'),
    }),
    submit: ({ summary, message }) =>
      saveValues(
        store.create('job-production-plan-broadcast-message', { jobProductionPlanId: planId }),
        { summary: summary || null, message, userIds: recipients.map(userIdOf) },
        { include: 'created-by' },
      ),
    afterSubmit: (_, sent) => {
      if (values.message === sent.message) values.summary = values.message = '';
      flashMessages.success(`Message sent to ${countOf(sent.userIds.length, 'recipient')}.`);
      afterSend?.();
    },
  });

  return (
    <Form form={form} label="Broadcast" submitLabel="Send" submittingLabel="Sending">
      <TextInput {...form.field('summary')} />
      <TextArea {...form.field('message')} rows={3} />

      <RadioGroup
        {...form.field('isChoosingRecipients', { label: 'Send to' })}
        options={[
          { value: false, label: `Everybody on the plan (${defaultRecipients.length})` },
          { value: true, label: 'Chosen people' },
        ]}
        onChange={(isChoosing) => {
          values.isChoosingRecipients = isChoosing;
          if (!isChoosing) onSelectUserIds([]);
        }}
      />
      {values.isChoosingRecipients && <PlanRecipients {...chooser} />}
    </Form>
  );
});
