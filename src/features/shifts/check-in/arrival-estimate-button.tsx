import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { Btn } from '@ui/buttons/btn';
import type { BtnLook } from '@ui/buttons/btn-look';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimedShift } from '../frame/shift';

interface Props {
  /** The working shift. */
  shift: TimedShift;
  /** The full record shows the estimate by itself; reload a light copy here. */
  afterSave?: () => void;
}

export function ArrivalEstimateButton({ shift, afterSave, ...look }: Props & BtnLook) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      <Btn icon="clock" {...look} onClick={() => setIsOpen(true)}>
        Estimate Arrival
      </Btn>
      {isOpen && <ArrivalEstimateDialog {...{ shift, afterSave }} onClose={() => setIsOpen(false)} />}
    </>
  );
}

/** Each estimate is a new record, and the newest one counts. */
export const ArrivalEstimateDialog = observer(function ArrivalEstimateDialog(
  props: Props & { onClose: () => void },
) {
  const { shift, afterSave, onClose } = props;
  const store = useService(Store);
  const estimate = useFormValues({ expectedAt: shift.startAt, unsure: false, note: '' });

  const form = useForm({
    model: estimate,
    rules: ({ unsure }) => ({ expectedAt: !unsure && validates.presence() }),
    *submit({ expectedAt, unsure, note }) {
      yield* saveValues(store.create('expected-time-of-arrival', { tenderJobScheduleShiftId: shift.id }), {
        expectedAt: unsure ? null : expectedAt,
        unsure,
        note,
      });
      afterSave?.();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Estimate Arrival"
      description="When will the truck reach its start site?"
      submitLabel="Send"
      onClose={onClose}
    >
      <DateTimeInput
        {...form.field('expectedAt', { label: 'Expected at' })}
        timeZoneId={shift.timeZoneId ?? DEFAULT_TIME_ZONE_ID}
        isDisabled={estimate.unsure}
      />
      <Checkbox {...form.field('unsure', { label: 'Not sure yet' })} />
      <TextArea {...form.field('note')} />
    </FormDialog>
  );
});
