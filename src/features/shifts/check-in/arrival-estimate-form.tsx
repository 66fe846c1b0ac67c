import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isBefore, isSameInstant, latest } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { zoneOf } from '@records/zones/zone-of';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { Step } from '@ui/forms/step';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimedShift } from '../frame/shift';

export interface ArrivalEstimateProps {
  /** The working shift. */
  shift: TimedShift & { readonly expectedTimeOfArrival?: Maybe<{ readonly expectedAt: Maybe<Date> }> };
  /** Reload a light copy of the shift here. The full record updates by itself. */
  afterSave?: () => void;
}

/** Saves when the truck will arrive. Each estimate is a new record, and the newest one counts. */
export function useArrivalEstimate({ shift, afterSave }: ArrivalEstimateProps, afterSubmit: () => Step) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const clock = useService(Clock);
  const { expectedTimeOfArrival: lastEstimate, startAt } = shift;
  // Proposes the last estimate, or no time after "Not sure yet".
  // Otherwise, a user who only adds a note would report a late truck as on time.
  const [proposedAt] = useState(lastEstimate ? lastEstimate.expectedAt : startAt);
  const isPassedProposal = (at: Maybe<Date>) => isSameInstant(at, proposedAt) && isBefore(at, clock.now());

  return useForm({
    model: useFormValues({ expectedAt: proposedAt, unsure: false, note: '' }),
    rules: ({ expectedAt, unsure }) => ({
      expectedAt: !unsure && [
        validates.presence(),
        // A driver who is later than the proposed time has to change it.
        validates.inline(() => !isPassedProposal(expectedAt) || 'This time has passed.'),
      ],
    }),
    *submit({ expectedAt, unsure, note }) {
      yield* saveValues(store.create('expected-time-of-arrival', { tenderJobScheduleShiftId: shift.id }), {
        expectedAt: unsure ? null : expectedAt,
        unsure,
        note,
      });
      flashMessages.success('The estimate was sent.');
      afterSave?.();
    },
    afterSubmit,
  });
}

export const ArrivalEstimateFields = observer(function ArrivalEstimateFields({
  form,
  shift,
}: {
  form: ReturnType<typeof useArrivalEstimate>;
  shift: TimedShift;
}) {
  const now = useService(Clock).now();
  const dueAt = latest([shift.startAt, now]) ?? now;
  const unsure = form.field('unsure', { label: 'Not sure yet' });

  return (
    <>
      <DateTimeInput
        {...form.field('expectedAt', { label: 'Expected at' })}
        timeZoneId={zoneOf(shift)}
        near={dueAt}
        isProposed
        isDisabled={unsure.value}
      />
      <Checkbox {...unsure} />
      <TextArea {...form.field('note')} />
    </>
  );
});
