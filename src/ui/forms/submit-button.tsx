import { Btn, type BtnProps } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { FormState } from './form-controller';

export interface SubmitLabels {
  /** "Save" unless given. */
  submitLabel?: string;
  /** While it is being sent: the `submitLabel`, or "Saving", unless given. */
  submittingLabel?: string;
}

interface Props extends SubmitLabels, Omit<BtnProps, 'form' | 'children' | 'onClick'> {
  form: FormState;
  /** Handed to the form's `submit`, where it has more than one submit button. */
  action?: string;
}

export const SubmitButton = observer(function SubmitButton(props: Props) {
  const { form, action, submitLabel, submittingLabel, isDisabled, ...look } = props;
  const isPending = form.isSubmitting && form.submitTask.last?.args[0] === action;

  return (
    <Btn
      variant="primary"
      {...look}
      isPending={isPending}
      isDisabled={isDisabled || (form.isSubmitting && !isPending)}
      onClick={() => form.submit(action)}
    >
      {isPending ? (submittingLabel ?? submitLabel ?? 'Saving') : (submitLabel ?? 'Save')}
    </Btn>
  );
});
