import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { BulkRun } from '@data/persistence/bulk-run';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { Shift, ShiftProps } from '../frame/shift';
import { useNameShift } from '../frame/use-name-shift';

interface Props extends ShiftProps {
  /** The tender's other shifts, which can be given the same hours. */
  others: readonly Shift[];
  onClose: () => void;
}

export const OvertimeStartDialog = observer(function OvertimeStartDialog({ shift, others, onClose }: Props) {
  const flashMessages = useService(FlashMessages);
  const nameShift = useNameShift();
  const values = useFormValues({
    hoursAfterWhichOvertimeApplies: shift.hoursAfterWhichOvertimeApplies ?? null,
    isForAll: false,
  });
  const chosen = () => (values.isForAll ? [shift, ...others] : [shift]);

  const form = useForm({
    model: values,
    rules: () => ({ hoursAfterWhichOvertimeApplies: validates.number({ gte: 0, allowBlank: true }) }),
    *submit({ hoursAfterWhichOvertimeApplies }): Flow {
      const run = new BulkRun<Shift>(flashMessages);
      yield* run.change(chosen(), (each) => saveValues(each, { hoursAfterWhichOvertimeApplies }));
      run.throwRefusals((each) => each.brokerShift?.driver?.name ?? nameShift(each));
    },
    afterSubmit({ hoursAfterWhichOvertimeApplies: hours }) {
      onClose();
      if (hours !== null) flashMessages.success(`The OT was successfully set to ${hours} Hours.`);
    },
  });

  // The flag is only sent with this save. Otherwise every later save would reset the hours again.
  const resetTask = useTask({ policy: 'drop' }, function* (): Flow {
    const isReset = yield* trySave(
      chosen(),
      { resetHoursAfterWhichOvertimeApplies: true },
      {
        successMessage: 'Successfully reset overtime to default.',
        failureMessage: 'There was a problem resetting the overtime hours.',
      },
    );
    if (isReset) onClose();
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Overtime"
      errorHeading="There was a problem setting the OT hours."
      onClose={onClose}
      secondaryActions={
        <Btn isDisabled={form.isSubmitting} isPending={resetTask.isRunning} onClick={() => resetTask.start()}>
          Reset to Default
        </Btn>
      }
    >
      <NumberInput {...form.field('hoursAfterWhichOvertimeApplies')} takesFocus />
      {others.length > 0 && (
        <Checkbox {...form.field('isForAll', { label: 'For all shifts of this tender' })} />
      )}
    </FormDialog>
  );
});
