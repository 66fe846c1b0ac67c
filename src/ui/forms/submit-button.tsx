import { Btn, type BtnProps } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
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

interface Props extends SubmitLabels, Omit<BtnProps, 'form' | 'children' | 'onClick'> {
  form: FormState;
  /** Passed to the form's `submit`, if the form has several submit buttons. */
  action?: string;
  /** The button presses itself when it appears. */
  clickOnInit?: boolean;
}

export const SubmitButton = observer(function SubmitButton(props: Props) {
  const { form, action, clickOnInit, submitLabel, submittingLabel, isDisabled, ...look } = props;
  const label = submitLabel ?? (form.isCreating ? 'Create' : 'Update');
  const isPending = props.isPending ?? (form.isSubmitting && form.submitTask.last?.args[0] === action);

  const pressAtOnce = useEffectEvent(() => clickOnInit && form.submit(action));
  useEffect(() => void pressAtOnce(), []);

  return (
    <Btn
      variant="primary"
      {...look}
      isPending={isPending}
      isDisabled={isDisabled || (form.isSubmitting && !isPending)}
      onClick={() => form.submit(action)}
    >
      {isPending ? (submittingLabel ?? SUBMITTING_LABELS[label] ?? label) : label}
    </Btn>
  );
});
