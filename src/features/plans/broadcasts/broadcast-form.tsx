import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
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

const RECIPIENTS = 'default_job_production_plan_broadcast_message_recipients,-default';
const NOBODY = 'There is nobody to send it to.';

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
  const fetch = useService(Fetch);
  const flashMessages = useService(FlashMessages);
  const { defaultRecipients, selectedUserIds, onSelectUserIds } = chooser;

  const values = useFormValues({
    summary: '',
    message: '',
    isChoosingRecipients: selectedUserIds.length > 0,
  });
  const chosenRecipients = recipientsAmong(defaultRecipients, selectedUserIds);

  /** Loads the list again, because drivers may have been assigned since the page has loaded it. */
  function* loadEverybody(): Flow<readonly BroadcastRecipient[]> {
    const load = fetch.meta('job-production-plan', planId, RECIPIENTS);
    const everybody = (yield* orIfFailed(load, undefined)) as Maybe<readonly BroadcastRecipient[]>;

    return everybody ?? defaultRecipients;
  }

  const form = useForm({
    model: values,
    rules: () => ({
      summary: validates.length({ max: SUMMARY_MAX_LENGTH }),
      message: validates.presence(),
      isChoosingRecipients: validates.inline(
        () => !values.isChoosingRecipients || chosenRecipients.length > 0 || NOBODY,
      ),
    }),
    *submit({ summary, message, isChoosingRecipients }) {
      const recipients = isChoosingRecipients ? chosenRecipients : yield* loadEverybody();
      // The server may take an empty list to mean everybody.
      if (recipients.length === 0) throw refusal(NOBODY);

      return yield* saveValues(
        store.create('job-production-plan-broadcast-message', { jobProductionPlanId: planId }),
        { summary: summary || null, message, userIds: recipients.map(userIdOf) },
        { include: 'created-by' },
      );
    },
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
