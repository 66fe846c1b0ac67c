import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { FormState } from './form-controller';
import { SubmitButton, type SubmitLabels } from './submit-button';

export interface FormButtonsProps extends SubmitLabels {
  form: FormState;
  /** Adds a Cancel button. It first removes the unsaved changes from the record. */
  onCancel?: () => void;
  /** The label of the Cancel button. Set it if the form itself cancels something. */
  cancelLabel?: string;
  /** Colours the submit button as a warning, because its action is hard to undo. */
  isDestructive?: boolean;
  /** Further buttons, between Cancel and the submit button. */
  secondaryActions?: ReactNode;
  /** The button that deletes the record. It stands apart, so that nobody presses it instead of the submit button. */
  deletion?: ReactNode;
}

export const FormButtons = observer(function FormButtons(props: FormButtonsProps) {
  const {
    form,
    onCancel,
    cancelLabel = 'Cancel',
    isDestructive,
    secondaryActions,
    deletion,
    submitLabel,
    submittingLabel,
  } = props;

  function cancel() {
    form.discard();
    onCancel?.();
  }

  return (
    <>
      {deletion && <div className="flex justify-center sm:mr-auto">{deletion}</div>}
      {onCancel && (
        <Btn isDisabled={form.isSubmitting} onClick={cancel}>
          {cancelLabel}
        </Btn>
      )}
      {secondaryActions}
      <SubmitButton
        {...{ form, submitLabel, submittingLabel }}
        variant={isDestructive ? 'danger' : 'primary'}
      />
    </>
  );
});
