import type { Zone } from '@lib/dates/zone';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { type EquipmentMovementRequirementForm, isDueAfterWork } from './equipment-movement-requirement-form';
import { SelectLocation } from './select-location';

interface Props<Saved> {
  form: FormController<EquipmentMovementRequirementForm, Saved>;
  timeZoneId: Zone;
}

/** The two places of a move, its times and its note. */
export const MovementFields = observer(function MovementFields<Saved>({ form, timeZoneId }: Props<Saved>) {
  const { model } = form;
  const { brokerId: branchId, origin, destination, equipmentIds } = model;

  const shared = {
    branchId,
    origin,
    destination,
    timeZoneId,
    equipmentId: equipmentIds.length === 1 ? equipmentIds[0] : undefined,
    onChoosing: form.waitFor,
  };

  return (
    <>
      <FormGrid>
        <div className="grid min-w-0 grid-cols-1 content-start gap-4">
          <DateTimeInput
            {...form.field('originAtMin', { label: 'Earliest pickup' })}
            timeZoneId={timeZoneId}
            // On the day of the work, "3" is 3 AM. On the day before, it is 3 PM.
            isProposedForDay
            // A machine is fetched after work, at 5 PM. But it leaves for its next job at 5 AM.
            firstBlankHour={model.outboundRequirement ? undefined : 6}
          />
          <SelectLocation
            {...form.field('origin', { label: 'Pick up at' })}
            {...shared}
            locationType="origin"
            dateTime={model.originAtMin}
          />
        </div>
        <div className="grid min-w-0 grid-cols-1 content-start gap-4">
          <DateTimeInput
            {...form.field('destinationAtMax', { label: 'Latest drop' })}
            timeZoneId={timeZoneId}
            isProposedForDay={isDueAfterWork(model, timeZoneId)}
            isUpperLimit
          />
          <SelectLocation
            {...form.field('destination', { label: 'Drop at' })}
            {...shared}
            locationType="destination"
            dateTime={model.destinationAtMax}
            onChange={(location) => model.setDestination(location)}
            onSelectRequirement={(need) => model.serveAtDestination(need)}
          />
        </div>
      </FormGrid>
      <TextArea {...form.field('note')} rows={2} />
    </>
  );
});
