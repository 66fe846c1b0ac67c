import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { FormState } from './form-controller';
import { SubmitButton, type SubmitLabels } from './submit-button';

export interface FormButtonsProps extends SubmitLabels {
  form: FormState;
  /** Adds a Cancel button, which first takes the unsaved edits off the record. */
  onCancel?: () => void;
  /** Further buttons, between Cancel and the submit button. */
  secondaryActions?: ReactNode;
}

export const FormButtons = observer(function FormButtons(props: FormButtonsProps) {
  const { form, onCancel, secondaryActions, submitLabel, submittingLabel } = props;

  function cancel() {
    form.discard();
    onCancel?.();
  }

  return (
    <>
      {onCancel && (
        <Btn isDisabled={form.isSubmitting} onClick={cancel}>
          Cancel
        </Btn>
      )}
      {secondaryActions}
      <SubmitButton {...{ form, submitLabel, submittingLabel }} />
    </>
  );
});
