import { validates } from '@core/validation/validates';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import type { Step } from '@ui/forms/step';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import type { InputProps } from '@ui/inputs/input-props';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';

interface StatusChangeValues {
  comment: string | null;
  reasonId: string | null;
  isCheckWaived: boolean;
}

interface Props {
  /** The title of the dialog and the label of its button: "Approve Plan". */
  action: string;
  /** The name of the record. */
  description?: string;
  /** Effects of the change that the user might not expect. */
  warning?: string;
  cancelLabel?: string;
  /** The button's label during a change that takes long. */
  submittingLabel?: string;
  isDestructive?: boolean;
  requiresComment?: boolean;
  reason?: { Picker: ComponentType<InputProps<string>>; isRequired: boolean };
  /** The label of a checkbox that skips one of the server's checks: "Do not check the certifications". */
  waiverLabel?: string;
  /** Usually creates the action record for the status, and returns `saveStatusAction` of it. */
  submit: (values: StatusChangeValues) => Step;
  /** Called after the status has changed, and when the user cancels. */
  onClose: () => void;
}

/** Asks the user to confirm a record's new status. They can add a comment for its history. */
export const StatusChangeForm = observer(function StatusChangeForm(props: Props) {
  const { action, warning, requiresComment = false, reason, waiverLabel, submit, ...dialog } = props;

  const form = useForm({
    model: useFormValues<StatusChangeValues>({ comment: null, reasonId: null, isCheckWaived: false }),
    rules: () => ({
      reasonId: !!reason?.isRequired && validates.presence({ description: 'Reason' }),
      comment: requiresComment && validates.presence(),
    }),
    submit: (values) => submit({ ...values, comment: values.comment?.trim() || null }),
    afterSubmit: dialog.onClose,
  });

  return (
    <FormDialog submittingLabel="Saving" {...dialog} form={form} title={action} submitLabel={action}>
      {warning && <AlertBox tone="yellow">{warning}</AlertBox>}
      {reason && <reason.Picker {...form.field('reasonId', { label: 'Reason' })} />}
      <TextArea {...form.field('comment')} hint="Shown with the change of status." takesFocus={!reason} />
      {waiverLabel && <Checkbox {...form.field('isCheckWaived', { label: waiverLabel })} />}
    </FormDialog>
  );
});
