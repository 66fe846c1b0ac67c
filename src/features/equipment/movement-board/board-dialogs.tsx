import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { TripDialog } from '@features/equipment/trips/trip-dialog';
import {
  inboundValues,
  type Movement,
} from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { InboundMovementsDialog } from '@features/plan-crew/movements/inbound-movements-dialog';
import { MovementDialog } from '@features/plan-crew/movements/movement-dialog';
import { NoteDialog } from '@features/plan-crew/movements/note-dialog';
import type { Day } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DayCalendar } from '@ui/dates/day-calendar';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type BoardDialog, titleOf } from './board';
import { useBoard } from './board-context';
import { AssignmentFields, type AssignmentValues, NO_ASSIGNMENT } from './drivers/assignment-fields';

interface Closable {
  onClose: () => void;
}

const FIRST_PICKUP_TIME = '07:00';
const USUAL_HOURS = 5;

/** The dialogs of the board. They can do everything that dragging does. */
export const BoardDialogs = observer(function BoardDialogs({
  dialog,
  onClose,
}: Closable & { dialog: BoardDialog }) {
  const { brokerId, screen } = useBoard();
  const { timeZoneId } = useService(NavHierarchy);
  const shared = { brokerId, onClose };

  switch (dialog.kind) {
    case 'new-move': {
      const originAtMin = instantAt(dialog.day, FIRST_PICKUP_TIME, timeZoneId);
      const initial = { originAtMin, destinationAtMax: addHours(originAtMin, USUAL_HOURS) };
      return <MovementDialog {...shared} initial={initial} />;
    }
    case 'edit-move':
      return <MovementDialog {...shared} movement={dialog.movement} machineId={dialog.machineId} />;
    case 'move-need':
      return <MovementDialog {...shared} initial={inboundValues(dialog.need)} />;
    case 'move-needs':
      return <InboundMovementsDialog branchId={brokerId} requirements={dialog.needs} onClose={onClose} />;
    case 'note':
      return <NoteDialog model={dialog.movement} onClose={onClose} />;
    case 'copy-move':
      return <CopyMove movement={dialog.movement} onClose={onClose} />;
    case 'place-move':
      return <PlaceMove movement={dialog.movement} onClose={onClose} />;
    case 'new-trip':
      return <TripDialog {...shared} day={dialog.day} />;
    case 'edit-trip':
      return <TripDialog {...shared} day={dayOfTrip(dialog.trip, screen.today)} trip={dialog.trip} />;
    case 'reverse-trip':
      return (
        <TripDialog {...shared} day={dayOfTrip(dialog.trip, screen.today)} tripToReverse={dialog.trip} />
      );
    case 'assign-trip':
      return <AssignTrip trip={dialog.trip} onClose={onClose} />;
    case 'dispatch':
      return <DispatchTrips trips={dialog.trips} onClose={onClose} />;
  }
});

function dayOfTrip(trip: Trip, today: Day): Day {
  return trip.effectiveTripStartOn ?? today;
}

const CopyMove = observer(function CopyMove({ movement, onClose }: Closable & { movement: Movement }) {
  const { copyTask } = useBoard();

  function copy(day: Day) {
    onClose();
    copyTask.start(movement, day);
  }

  return (
    <Dialog title="Copy Move to" size="sm" isDismissable onClose={onClose}>
      <div className="flex justify-center">
        <DayCalendar label="Day" takesFocus value={movement.originOn} onChange={copy} />
      </div>
    </Dialog>
  );
});

const NEW_TRIP = 'new';

/** Puts a move on a trip of these days, or on a new one. The user can dispatch the trip at once. */
const PlaceMove = observer(function PlaceMove({ movement, onClose }: Closable & { movement: Movement }) {
  const board = useBoard();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const formatDateTime = useFormatDateTime();
  const { lists, brokerId } = board;
  // Trips of the move's own day come first. The list shows start and driver, because many trips connect the same places.
  const trips = sortBy(
    lists.allTrips.filter((trip) => trip.stops.some((stop) => !stop.isCompleted)),
    (trip) => trip.effectiveTripStartOn !== movement.originOn,
    'effectiveTripDate',
  );

  const form = useForm({
    model: useFormValues<AssignmentValues & { tripId: string }>({
      ...NO_ASSIGNMENT,
      isDraft: board.isDraftAssigning,
      tripId: NEW_TRIP,
    }),
    rules: () => ({ tripId: validates.presence() }),
    isNew: true,
    submit({ tripId, ...assignment }) {
      const isDispatched = !!assignment.truckerId;
      board.addToTrip(
        movement,
        trips.find(({ id }) => id === tripId),
        isDispatched ? assignment : undefined,
      );
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Place on Trip"
      description={formatEquipmentLabel(movement.equipment)}
      submitLabel="Place"
      onClose={onClose}
    >
      <Select<string>
        {...form.field('tripId', { label: 'Trip' })}
        options={[
          { value: NEW_TRIP, label: 'A new trip' },
          ...trips.map((trip) => ({
            value: trip.id,
            label: titleOf(trip),
            description: joinPresent(
              [
                formatDateTime(trip.effectiveTripDate, 'ddd, MMM D, LT', { timeZone }),
                (trip.driver ?? trip.draftDriver)?.name,
              ],
              ' · ',
            ),
          })),
        ]}
      />
      <AssignmentFields form={form} values={form.model} branchId={brokerId} />
    </FormDialog>
  );
});

const AssignTrip = observer(function AssignTrip({ trip, onClose }: Closable & { trip: Trip }) {
  const board = useBoard();
  const present = trip.driver ?? trip.draftDriver;

  /** Until the user chooses, the present driver stays confirmed, or a draft, and the board's setting counts for any other. */
  const withDraft = (values: AssignmentValues) => ({
    ...values,
    isDraft: values.isDraft ?? (values.driverId === present?.id ? !trip.driver : board.isDraftAssigning),
  });

  const form = useForm({
    model: useFormValues<AssignmentValues>({
      truckerId: trip.trucker?.id ?? null,
      driverId: present?.id ?? null,
      trailerId: trip.trailer?.id ?? trip.draftTrailer?.id ?? null,
      isDraft: undefined,
    }),
    rules: () => ({ truckerId: validates.presence(), driverId: validates.presence() }),
    beforeValidate: (assignment) =>
      !assignment.truckerId || !assignment.driverId || board.tasks.mayReassign(trip, withDraft(assignment)),
    submit: (assignment) => {
      board.tasks.reassignTripTask.start(trip, withDraft(assignment), { hasAsked: true });
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Change Driver"
      description={titleOf(trip)}
      submitLabel="Assign"
      onClose={onClose}
    >
      <AssignmentFields
        form={form}
        values={form.model}
        branchId={board.brokerId}
        isDraftByDefault={withDraft(form.model).isDraft}
      />
    </FormDialog>
  );
});

const DispatchTrips = observer(function DispatchTrips({
  trips,
  onClose,
}: Closable & { trips: readonly Trip[] }) {
  const board = useBoard();

  const form = useForm({
    model: useFormValues<AssignmentValues>({ ...NO_ASSIGNMENT, isDraft: board.isDraftAssigning }),
    isNew: true,
    submit: (assignment) => {
      board.tasks.bulkAssignAndDispatchTripsTask.start(trips, assignment, board.deselect);
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title={`Dispatch ${countOf(trips.length, 'Trip')}`}
      description={trips.length === 1 && trips[0] ? titleOf(trips[0]) : undefined}
      submitLabel={form.model.truckerId ? 'Dispatch' : 'Queue without a Trucker'}
      onClose={onClose}
    >
      <AssignmentFields form={form} values={form.model} branchId={board.brokerId} />
    </FormDialog>
  );
});
