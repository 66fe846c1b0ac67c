import { Btn, type BtnProps } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { FormState } from './form-controller';

export interface SubmitLabels {
  /** "Create" for a new record, else "Update". */
  submitLabel?: string;
  submittingLabel?: string;
}

/** For a form that neither creates nor updates one thing: `<Form {...SAVE_LABELS}>`. */
export const SAVE_LABELS = { submitLabel: 'Save', submittingLabel: 'Saving' };

const CREATE_LABELS = { submitLabel: 'Create', submittingLabel: 'Creating' };
const UPDATE_LABELS = { submitLabel: 'Update', submittingLabel: 'Updating' };

interface Props extends SubmitLabels, Omit<BtnProps, 'form' | 'children' | 'onClick'> {
  form: FormState;
  /** Handed to the form's `submit`, where it has more than one submit button. */
  action?: string;
}

export const SubmitButton = observer(function SubmitButton(props: Props) {
  const { form, action, submitLabel, submittingLabel, isDisabled, ...look } = props;
  const standard = form.isNew ? CREATE_LABELS : UPDATE_LABELS;
  const isPending = form.isSubmitting && form.submitTask.last?.args[0] === action;

  return (
    <Btn
      variant="primary"
      {...look}
      isPending={isPending}
      isDisabled={isDisabled || (form.isSubmitting && !isPending)}
      onClick={() => form.submit(action)}
    >
      {isPending
        ? (submittingLabel ?? submitLabel ?? standard.submittingLabel)
        : (submitLabel ?? standard.submitLabel)}
    </Btn>
  );
});
