import { refusal } from '@core/errors/server-error';
import { useApp } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { DriverShiftTracking } from '@features/shell/location-tracking/tracking/driver-shift-tracking';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { checkCheckInTime } from '@records/shifts/check-in-window';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import type { BtnLook } from '@ui/buttons/btn-look';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type NamedShift, useNameShift } from '../frame/use-name-shift';
import { PositionFinder, PositionStatus } from '../places/position-finder';

const NO_LONGER_THE_DRIVER = 'You are no longer the driver of this shift. Call dispatch if you should be.';
const HAS_ANOTHER_DRIVER =
  'The driver of this shift has changed meanwhile, so nobody was checked in. Close this form to see who drives now.';

interface Props {
  /** The working shift. */
  shift: NamedShift & { sellerOperationsContactId: Maybe<string> };
  /** Reload a light copy of the shift here. The full record updates by itself. */
  afterSave?: () => void;
}

export function CheckInButton({ shift, afterSave, ...look }: Props & BtnLook) {
  const [isAddingCheckIn, setIsAddingCheckIn] = useState(false);

  return (
    <>
      <Btn icon="location-arrow" {...look} onClick={() => setIsAddingCheckIn(true)}>
        Check In
      </Btn>
      {isAddingCheckIn && (
        <CheckInDialog {...{ shift, afterSave }} onClose={() => setIsAddingCheckIn(false)} />
      )}
    </>
  );
}

const CheckInDialog = observer(function CheckInDialog({
  shift,
  afterSave,
  onClose,
}: Props & { onClose: () => void }) {
  const app = useApp();
  const nameShift = useNameShift();
  // The driver whom the user saw when the form opened. The shift itself follows what the office changes.
  const [driverId] = useState(shift.sellerOperationsContactId);
  const finder = useViewState(PositionFinder, { during: 'check-in', driverId });

  const form = useForm({
    model: useFormValues({ occurredAt: app.use(Clock).now(), note: '' }),
    rules: ({ occurredAt }) => ({
      occurredAt: [validates.presence(), validates.inline(() => checkCheckInTime(occurredAt, shift.startAt))],
    }),
    *submit(values): Flow {
      const store = app.use(Store);
      const read = store.find('tender-job-schedule-shift', shift.id, {
        include: 'seller-operations-contact,service-events',
        reload: true,
      });
      const current = yield* orIfFailed(read, undefined);

      // The driver may have been replaced since this page was loaded. The check-in would count for the next driver.
      if (driverId && current && current.sellerOperationsContactId !== driverId)
        throw refusal(finder.isWithTruck ? NO_LONGER_THE_DRIVER : HAS_ANOTHER_DRIVER);

      // The driver may have checked in since the office loaded this page. A second check-in by the driver is saved.
      if (!finder.isWithTruck && current?.readyToWorkServiceEvent) {
        app.use(FlashMessages).info('The driver is checked in already.');
        afterSave?.();
        return;
      }

      yield* finder.whenDone(form);

      yield* saveValues(store.create('service-event', { kind: 'ready_to_work' }), {
        ...values,
        tenderJobScheduleShiftId: shift.id,
        occurredLatitude: finder.position?.latitude.toString(),
        occurredLongitude: finder.position?.longitude.toString(),
      });

      app.use(DriverShiftTracking).activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask.start();
      afterSave?.();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Check In"
      description={`${finder.isWithTruck ? 'Tell dispatch' : 'Record for the driver'} that the truck is ready to work on ${nameShift(shift)}.`}
      submitLabel="Check In"
      onClose={onClose}
    >
      <DateTimeInput
        {...form.field('occurredAt', { label: 'Ready at' })}
        timeZoneId={zoneOf(shift)}
        near={shift.startAt}
        isProposed
      />
      <TextArea {...form.field('note')} />
      <PositionStatus finder={finder} />
    </FormDialog>
  );
});
