import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { reopenCheckInOfShift } from '@features/plans/schedule-change/reopen-check-ins';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { isWorthRescheduling } from '@records/shifts/is-worth-rescheduling';
import { zoneOf } from '@records/zones/zone-of';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  afterSave: () => void;
  onClose: () => void;
}

/** Moves a shift by a start-at change, which the server applies. */
export const RescheduleShiftDialog = observer(function RescheduleShiftDialog({
  shift,
  afterSave,
  onClose,
}: Props) {
  const formatInPlace = useFormatInPlace();
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);

  const timeZoneId = zoneOf(shift);
  const [earliest, latest] = [shift.startAtMin, shift.startAtMax].map((at) =>
    formatInPlace(at, 'LT', timeZoneId),
  );
  const window = earliest && latest ? ` between ${earliest} and ${latest}` : '';

  const form = useForm({
    model: useFormValues({ newStartAt: shift.startAt }),
    rules: ({ newStartAt }) => ({
      newStartAt: validates.inline(
        () => isWorthRescheduling(shift, newStartAt) || `Choose another start${window}.`,
      ),
    }),
    *submit(values) {
      const { id, startAt: from } = shift;
      yield* saveValues(
        store.create('job-schedule-shift-start-at-change', { jobScheduleShift: shift }),
        values,
      );
      afterSave();
      flashMessages.success('The shift was successfully rescheduled.');
      yield* reopenCheckInOfShift(store, id, { from, to: values.newStartAt, zone: timeZoneId });
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Reschedule Shift" submitLabel="Reschedule" onClose={onClose}>
      <DateTimeInput
        {...form.field('newStartAt', { label: 'New start' })}
        timeZoneId={timeZoneId}
        near={shift.startAt}
        hint={window && `This shift may start${window}.`}
      />
    </FormDialog>
  );
});
