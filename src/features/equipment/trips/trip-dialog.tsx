import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { REVERSE_INCLUDES } from '@features/equipment/dispatching/trip-query';
import { isDueAfterWork } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { SelectLocation } from '@features/plan-crew/movements/select-location';
import { SelectNeed } from '@features/plan-crew/movements/select-need';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { EquipmentMovementTripForm, type TripFormProps } from './equipment-movement-trip-form';
import type { EquipmentMovementTripRequirementForm } from './equipment-movement-trip-requirement-form';
import type { EquipmentMovementTripStopForm } from './equipment-movement-trip-stop-form';

interface Props extends Omit<TripFormProps, 'timeZoneId'> {
  day: Day;
  afterSave?: (trip: Trip) => void;
  onClose: () => void;
}

type Form = FormController<EquipmentMovementTripForm, Trip>;

/** Edits a trip, or adds one. A new trip can start as the way back of another. */
export const TripDialog = observer(function TripDialog(props: Props) {
  const { tripToReverse, onClose } = props;
  const store = useService(Store);

  // A colleague may have put a machine on its way back since the page was loaded.
  const reversed = useComputedTask(tripToReverse?.id, function* (id) {
    if (id) yield* store.find('equipment-movement-trip', id, { reload: true, include: REVERSE_INCLUDES });
    return true;
  });
  if (!tripToReverse || reversed.value) return <TripForm {...props} />;

  return (
    <Dialog title="Reverse Trip" size="lg" isDismissable onClose={onClose}>
      <Loaded from={reversed}>{() => null}</Loaded>
    </Dialog>
  );
});

const TripForm = observer(function TripForm({ afterSave, onClose, ...props }: Props) {
  const { timeZoneId } = useService(NavHierarchy);
  const model = useViewState(EquipmentMovementTripForm, { ...props, timeZoneId });

  const form: Form = useForm({
    model,
    submit: () => model.save(),
    afterSubmit(_values, trip) {
      afterSave?.(trip);
      onClose();
    },
    relationLabels: { moves: 'Machines' },
  });

  return (
    <FormDialog
      form={form}
      title={props.trip ? 'Edit Trip' : props.tripToReverse ? 'Reverse Trip' : 'New Trip'}
      size="lg"
      onClose={onClose}
    >
      <section aria-label="Stops" className="grid grid-cols-1 gap-3">
        <h3 className="font-medium">Stops</h3>
        {model.stops.map((stop, index) => (
          <StopRow key={stop.key} {...{ form, stop, index, timeZoneId }} />
        ))}
        <Btn icon="plus" className="justify-self-start" onClick={model.addStop}>
          Add Stop
        </Btn>
      </section>

      <section aria-label="Machines" className="grid grid-cols-1 gap-3">
        <h3 className="font-medium">Machines</h3>
        {model.moves.map((move, index) => (
          <MoveFields key={move.key} {...{ form, move, index, timeZoneId }} />
        ))}
        <Btn icon="plus" className="justify-self-start" onClick={model.addMove}>
          Add Machine
        </Btn>
      </section>
    </FormDialog>
  );
});

interface RowProps {
  form: Form;
  index: number;
  timeZoneId: Zone;
}

const StopRow = observer(function StopRow({
  form,
  stop,
  index,
  timeZoneId,
}: RowProps & { stop: EquipmentMovementTripStopForm }) {
  const { model } = form;
  const [name, isDone] = [`Stop ${index + 1}`, stop.isCompleted];

  return (
    <div className="flex items-end gap-1">
      <div className="min-w-0 grow">
        <SelectLocation
          {...form.fieldOf(stop, 'location', { label: name })}
          branchId={model.props.brokerId}
          locationType="destination"
          origin={null}
          destination={null}
          dateTime={model.startAt}
          timeZoneId={timeZoneId}
          isDisabled={isDone}
          onChoosing={form.waitFor}
          onChange={(location) => model.setLocation(stop, location)}
        />
      </div>
      <Btn
        variant="ghost"
        icon="arrow-up"
        aria-label={`Move ${name} up`}
        isDisabled={index === 0}
        onClick={() => model.moveStop(stop, -1)}
      />
      <Btn
        variant="ghost"
        icon="arrow-down"
        aria-label={`Move ${name} down`}
        isDisabled={index === model.stops.length - 1}
        onClick={() => model.moveStop(stop, 1)}
      />
      <Btn
        variant="ghost"
        icon="times"
        aria-label={`Remove ${name}`}
        isDisabled={isDone || model.stops.length <= 2}
        onClick={() => model.removeStop(stop)}
      />
    </div>
  );
});

const MoveFields = observer(function MoveFields({
  form,
  move,
  index,
  timeZoneId,
}: RowProps & { move: EquipmentMovementTripRequirementForm }) {
  const { model } = form;
  const equipment = form.fieldOf(move, 'equipmentIds', { label: 'Equipment' });
  const options = model.stops.map((stop, position) => ({
    value: stop.key,
    label: `${position + 1}. ${stop.location?.name ?? 'No place yet'}`,
    description: stop.isCompleted ? 'Completed already' : undefined,
  }));
  const stopOf = (key: string | null) => model.stops.find((stop) => stop.key === key) ?? null;

  return (
    <fieldset
      aria-label={`Machine ${index + 1}`}
      className="grid min-w-0 grid-cols-1 gap-3 rounded-card border bg-surface p-gutter"
    >
      <FormGrid>
        <EquipmentPicker
          {...equipment}
          isGrouped
          branchId={move.brokerId}
          value={move.equipmentIds[0]}
          onChange={(id: string) => {
            move.chooseMachine(id);
            equipment.onChange([id]);
          }}
        />
        <SelectNeed
          {...form.fieldOf(move, 'inboundRequirement', { label: 'Needed by plan' })}
          broker={move.brokerId}
          equipmentId={move.equipmentIds[0]}
          dateTime={move.destinationAtMax}
          zone={timeZoneId}
          onChange={(need) => move.serve(need)}
        />
        <Select<string>
          {...form.fieldOf(move, 'pickup', { label: 'Pick up at stop' })}
          options={options}
          value={move.pickup?.key}
          onChange={(key) => move.setPickup(stopOf(key))}
        />
        <Select<string>
          {...form.fieldOf(move, 'drop', { label: 'Drop at stop' })}
          options={options}
          value={move.drop?.key}
          onChange={(key) => move.setDrop(stopOf(key))}
        />
        <DateTimeInput
          {...form.fieldOf(move, 'originAtMin', { label: 'Earliest pickup' })}
          timeZoneId={timeZoneId}
          // Read as in `MovementFields`.
          isProposedForDay
          firstBlankHour={move.outboundRequirement ? undefined : 6}
        />
        <DateTimeInput
          {...form.fieldOf(move, 'destinationAtMax', { label: 'Latest drop' })}
          timeZoneId={timeZoneId}
          isProposedForDay={isDueAfterWork(move, timeZoneId)}
          isUpperLimit
        />
        <TextInput {...form.fieldOf(move, 'note')} />
        <CustomerPicker
          {...form.fieldOf(move, 'customerExplicitId', { label: 'Customer' })}
          branchId={move.brokerId}
          blankLabel={(move.inboundRequirement ?? move.outboundRequirement) ? 'That of the plan' : undefined}
          isClearable
        />
      </FormGrid>
      <Btn
        size="sm"
        variant="ghost"
        icon="times"
        className="justify-self-end"
        onClick={() => model.removeMove(move)}
      >
        Take off the Trip
      </Btn>
    </fieldset>
  );
});
