import { useViewState } from '@core/views/use-view-state';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { useNameShift } from '../frame/use-name-shift';
import type { Choice, ChoiceProps } from './choice';
import { ChoiceFields } from './choice-fields';
import { DriverChoice } from './driver-choice';
import { TrailerChoice } from './trailer-choice';

interface DialogProps extends ChoiceProps {
  /** Whether to save as soon as the user picks a driver or a trailer. Then the dialog suggests no partner. */
  submitAfterSelect?: boolean;
  afterSave?: () => void;
  onClose: () => void;
}

export const ChooseDriverDialog = observer(function ChooseDriverDialog(props: DialogProps) {
  return <ChooseDialog {...props} kind="driver" choice={useViewState(DriverChoice, props)} />;
});

export const ChooseTrailerDialog = observer(function ChooseTrailerDialog(props: DialogProps) {
  return <ChooseDialog {...props} kind="trailer" choice={useViewState(TrailerChoice, props)} />;
});

interface Props extends DialogProps {
  kind: 'driver' | 'trailer';
  choice: Choice<object>;
}

const ChooseDialog = observer(function ChooseDialog(props: Props) {
  const { kind, choice, shift, submitAfterSelect, afterSave, onClose } = props;
  const nameShift = useNameShift();

  const form = useForm({
    model: choice,
    beforeValidate: () => choice.confirm(),
    afterSubmit() {
      afterSave?.();
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title={kind === 'driver' ? 'Choose Driver' : 'Choose Trailer'}
      description={nameShift(shift)}
      onClose={onClose}
    >
      <ChoiceFields
        kind={kind}
        choice={choice}
        className="max-h-80 overflow-y-auto"
        onSelected={submitAfterSelect ? form.submit : undefined}
      />
    </FormDialog>
  );
});
