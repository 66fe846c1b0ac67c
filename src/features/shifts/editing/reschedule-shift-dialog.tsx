import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { FlashMessages } from '@platform/flash/flash-messages';
import { isWorthRescheduling } from '@records/shifts/is-worth-rescheduling';
import { zoneOf } from '@records/zones/zone-of';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useNameShift } from '../frame/use-name-shift';
import { rescheduleShift } from './reschedule-shift';
import { useStartWindow } from './use-start-window';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  afterSave: () => void;
  onClose: () => void;
}

/** Asks for a shift's new start, and moves the shift. */
export const RescheduleShiftDialog = observer(function RescheduleShiftDialog({
  shift,
  afterSave,
  onClose,
}: Props) {
  const nameShift = useNameShift();
  const flashMessages = useService(FlashMessages);

  const timeZoneId = zoneOf(shift);
  const window = useStartWindow(shift, timeZoneId);

  const form = useForm({
    model: useFormValues({ newStartAt: shift.startAt }),
    rules: ({ newStartAt }) => ({
      newStartAt: validates.inline(
        () => isWorthRescheduling(shift, newStartAt) || `Choose another start${window}.`,
      ),
    }),
    *submit({ newStartAt }) {
      yield* rescheduleShift(shift, shift.id, newStartAt);
      afterSave();
      flashMessages.success('The shift was successfully rescheduled.');
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Reschedule Shift"
      description={nameShift(shift)}
      submitLabel="Reschedule"
      onClose={onClose}
    >
      <DateTimeInput
        {...form.field('newStartAt', { label: 'New start' })}
        timeZoneId={timeZoneId}
        near={shift.startAt}
        hint={window && `This shift may start${window}.`}
      />
    </FormDialog>
  );
});
