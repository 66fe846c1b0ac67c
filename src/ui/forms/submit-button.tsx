import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { FormState } from './form-controller';

export interface SubmitLabels {
  /** By default, "Create" for a new record, and "Update" for a saved one. */
  submitLabel?: string;
  /** The label during a submit. By default, "Creating", "Updating" or "Saving", or else the `submitLabel`. */
  submittingLabel?: string;
}

const SUBMITTING_LABELS: Readonly<Record<string, string>> = {
  Create: 'Creating',
  Update: 'Updating',
  Save: 'Saving',
};

interface Props
  extends
    SubmitLabels,
    Omit<ComponentProps<typeof ClickTaskButton>, 'form' | 'children' | 'onClick' | 'onError'> {
  form: FormState;
  /** Passed to the form's `submit`, if the form has several submit buttons. */
  action?: string;
}

/** Submits a form. Like a `ClickTaskButton`, it can count down first, so that the user can still cancel. */
export const SubmitButton = observer(function SubmitButton(props: Props) {
  const { form, action, submitLabel, submittingLabel, isDisabled, ...button } = props;
  const label = submitLabel ?? (form.isCreating ? 'Create' : 'Update');
  const isPending = props.isPending ?? (form.isSubmitting && form.submitTask.last?.args[0] === action);

  return (
    <ClickTaskButton
      variant="primary"
      {...button}
      isPending={isPending}
      isDisabled={isDisabled || (form.isSubmitting && !isPending)}
      onClick={() => form.submit(action)}
    >
      {isPending ? (submittingLabel ?? SUBMITTING_LABELS[label] ?? label) : label}
    </ClickTaskButton>
  );
});
