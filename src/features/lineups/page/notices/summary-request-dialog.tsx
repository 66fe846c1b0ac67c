import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { recipientsIn } from '@lib/text/recipients';
import { presence } from '@lib/values/presence';
import { isEmailAddress } from '@records/users/contact-methods';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { TimeWindow } from '../lineup-show';

interface Props {
  /** The organization whose lineups are summarized. */
  level: { type: 'broker' | 'customer'; id: string };
  window: TimeWindow;
  onClose: () => void;
}

export const SummaryRequestDialog = observer(function SummaryRequestDialog({
  level,
  window,
  onClose,
}: Props) {
  const store = useService(Store);

  const customer = level.type === 'customer' && store.peek('lineup-view-only.customer', level.id);
  const usualRecipients = customer && recipientsIn([customer.sendLineupSummariesTo ?? []].flat().join());
  // Without an address, the summary of such a customer would go to nobody.
  const needsAddress = !!usualRecipients && usualRecipients.length === 0;
  const usual = usualRecipients ? `: ${usualRecipients.join(', ')}` : '';

  const form = useForm({
    model: useFormValues({ emailTo: '', note: '', sendIfNoShifts: true }),
    rules: ({ emailTo }) => ({
      emailTo: [
        needsAddress &&
          validates.presence({ message: 'Enter an address. The customer has no usual recipients.' }),
        validates.inline(
          () => recipientsIn(emailTo).every(isEmailAddress) || 'Separate the e-mail addresses by commas',
        ),
      ],
    }),
    *submit({ emailTo, note, sendIfNoShifts }) {
      const organization = yield* store.find(level.type, level.id);
      const recipients = recipientsIn(emailTo);

      yield* saveValues(store.create('lineup-summary-request'), {
        level: organization,
        startAtMin: window.startAtMin,
        startAtMax: window.startAtMax,
        emailTo: recipients.length > 0 ? recipients : undefined,
        note: presence(note),
        sendIfNoShifts,
      });
    },
    successMessage: 'The lineup summary was queued to be sent.',
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      {...{ form, onClose }}
      title="Send Summary"
      description="E-mails who hauls what in this lineup."
      submitLabel="Send"
    >
      <TextInput
        {...form.field('emailTo', { label: 'To' })}
        hint={`Separate addresses with commas.${needsAddress ? '' : ` Leave it empty for the usual recipients${usual}.`}`}
      />
      <TextArea {...form.field('note')} />
      <Checkbox {...form.field('sendIfNoShifts', { label: 'Send it even if there are no shifts' })} />
    </FormDialog>
  );
});
