import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { EquipmentMovementTasks } from '@features/equipment/dispatching/equipment-movement-tasks';
import { MovementSettings } from '@features/equipment/dispatching/movement-settings';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import type { Assignment } from '@features/equipment/dispatching/trip-tenders';
import type { Movement, PlanNeed } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { undispatched } from '@features/plan-crew/movements/undispatched';
import type { Day } from '@lib/dates/day';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { toggled } from '@lib/lists/membership';
import { uniqBy } from '@lib/lists/uniq';
import { mayChangeHolder, VACANT } from '@records/crews/holder-change';
import { Drag } from '@ui/drag/drag';
import { Confirm } from '@ui/overlays/confirm';
import { BoardAbsences } from './board-absences';
import { BoardLists } from './board-lists';
import type { MovementBoardScreen } from './board-screen';
import { copyMovement } from './copy-movement';
import { type DriverEntry, entryOf } from './drivers/driver-entry';
import { BoardDrops } from './drops';

export type Cargo = { kind: 'trip'; trip: Trip } | { kind: 'move'; movement: Movement };

export type BoardDialog =
  | { kind: 'new-move'; day: Day }
  | { kind: 'edit-move'; movement: Movement; machineId?: string }
  | { kind: 'note'; movement: Movement }
  | { kind: 'copy-move'; movement: Movement }
  | { kind: 'place-move'; movement: Movement }
  | { kind: 'move-need'; need: PlanNeed }
  | { kind: 'move-needs'; needs: readonly PlanNeed[] }
  | { kind: 'new-trip'; day: Day }
  | { kind: 'edit-trip'; trip: Trip }
  | { kind: 'reverse-trip'; trip: Trip }
  | { kind: 'assign-trip'; trip: Trip }
  | { kind: 'dispatch'; trips: readonly Trip[] };

interface Props {
  branchId: string;
  screen: MovementBoardScreen;
}

/** The board of a branch's equipment moves: what must be moved, the trips that move it, and their drivers. */
export class MovementBoard extends ViewState<Props> {
  readonly lists: BoardLists = new BoardLists(this);
  readonly absences: BoardAbsences = new BoardAbsences(this);
  readonly drops: BoardDrops = new BoardDrops(this);
  readonly drag = new Drag<Cargo>((cargo) =>
    cargo.kind === 'trip' ? titleOf(cargo.trip) : formatEquipmentLabel(cargo.movement.equipment),
  );

  @tracked accessor dialog: BoardDialog | null = null;
  /** The trips that the user has selected, to dispatch them together. They are in the order of selection. */
  @tracked accessor selectedTrips: readonly Trip[] = [];
  /** The driver and day to which a trip was just dropped, until the server responds. The keys are trip ids. */
  @tracked private accessor pendingEntries: Readonly<Record<string, DriverEntry | undefined>> = {};

  readonly copyTask = task(this, copyMovement);

  readonly deleteTask = task(this, function* (record: Movement | PlanNeed, title: string): Flow {
    if (!(yield* this.use(Confirm).ask({ title, confirmLabel: 'Delete', isDestructive: true }))) return;

    yield* toTheEnd(this, function* (): Flow {
      if (record.isA('equipment-movement-requirement')) yield* tryDelete(yield* undispatched([record]));
      // The machine's approved hours would be deleted, too.
      else if (yield* mayChangeHolder(record, null)) yield* tryDelete(record);
    });
  });

  readonly unassignTask = task(this, function* (need: PlanNeed): Flow {
    yield* toTheEnd(this, function* (): Flow {
      if (yield* mayChangeHolder(need, null)) yield* trySave(need, VACANT);
    });
  });

  override setUp(): void {
    this.lists.setUp();
  }

  get brokerId(): string {
    return this.props.branchId;
  }

  get screen(): MovementBoardScreen {
    return this.props.screen;
  }

  get tasks(): EquipmentMovementTasks {
    return this.use(EquipmentMovementTasks);
  }

  get isDraftAssigning(): boolean {
    return this.use(MovementSettings).isOn('isDraftAssigning');
  }

  /** The drivers of the visible trips, each with their trailer and trucker. */
  @cached get drivers(): DriverEntry[] {
    return uniqBy(
      this.lists.allTrips.flatMap((trip) => entryOf(trip) ?? []),
      'key',
    );
  }

  entryFor(trip: Trip): DriverEntry | undefined {
    return this.pendingEntries[trip.id] ?? entryOf(trip);
  }

  readonly openDialog = (dialog: BoardDialog): void => {
    this.dialog = dialog;
  };

  readonly closeDialog = (): void => {
    this.dialog = null;
  };

  isSelected(trip: Trip): boolean {
    return this.selectedTrips.includes(trip);
  }

  readonly toggleSelected = (trip: Trip): void => {
    this.selectedTrips = toggled(this.selectedTrips, trip);
  };

  readonly deselect = (trips: readonly Trip[]): void => {
    this.selectedTrips = this.selectedTrips.filter((trip) => !trips.includes(trip));
  };

  addToTrip(movement: Movement, trip?: Trip, assignment?: Assignment): void {
    this.tasks.addMovementToTripTask.start({ brokerId: this.brokerId, movement, trip, assignment });
  }

  /** Gives the trip to another driver, and shows that at once. If the server refuses, the old driver shows again. */
  giveTo(trip: Trip, entry: DriverEntry): void {
    const setPending = (pending?: DriverEntry) => {
      this.pendingEntries = { ...this.pendingEntries, [trip.id]: pending };
    };

    setPending(entry);
    this.tasks.reassignTripTask.perform(trip, entry.assignment).onFinish(() => setPending());
  }
}

export function titleOf(trip: Trip): string {
  return trip.computedTitle || `Trip ${trip.id}`;
}
