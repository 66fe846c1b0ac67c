import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { allSettled, failuresOf, settled } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { handOver, reopenCheckIn } from '@features/shifts/assigning/hand-over';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { followUp } from '@ui/forms/follow-up';
import { Confirm } from '@ui/overlays/confirm';
import { createRequirementStop } from './create-requirement-stop';
import { MovementSettings } from './movement-settings';
import { callOff, describeCallOff } from './trip-cancellation';
import type { Trip } from './trip-plan';
import { type Assignment, dispatchAndAssignDriver } from './trip-tenders';

interface Addition {
  brokerId: string;
  movement: Movement;
  /** If missing, the move gets a new trip. */
  trip?: Trip;
  assignment?: Assignment;
}

function tripsWith(movement: Movement): Trip[] {
  return compact(movement.stopRequirements.map(({ stop }) => stop?.trip));
}

/** Dispatches and cancels trips. The work goes on after the user has left the page. */
export class EquipmentMovementTasks extends Service {
  readonly addMovementToTripTask = task(this, function* (addition: Addition): Flow {
    yield* this.showWorking(this.addMovement(addition));
  });

  /** Dispatches trips one after another. Another dispatch waits until this one is done. */
  readonly bulkAssignAndDispatchTripsTask = task(
    this,
    { policy: 'enqueue' },
    function* (
      trips: readonly Trip[],
      assignment: Assignment,
      afterSave?: (dispatched: readonly Trip[]) => void,
    ): Flow {
      yield* this.showWorking(this.dispatchEach(trips, assignment, afterSave));
    },
  );

  /** Asks before a driver under way is replaced, unless the caller has called `mayReassign` already. */
  readonly reassignTripTask = task(
    this,
    function* (trip: Trip, assignment: Assignment, { hasAsked = false } = {}): Flow {
      yield* this.showWorking(this.reassign(trip, assignment, hasAsked));
    },
  );

  readonly cancelTripTask = task(this, function* (trip: Trip): Flow {
    yield* this.showWorking(this.cancel(trip));
  });

  readonly askToCancelTask = task(this, function* (trip: Trip): Flow {
    const message = yield* describeCallOff(trip);
    if (message === null) return;

    const isSure = yield* this.use(Confirm).ask({
      title: `${joinPresent(['Cancel the trip', trip.computedTitle])}?`,
      message,
      confirmLabel: 'Cancel Trip',
      cancelLabel: 'Keep Trip',
      isDestructive: true,
    });
    if (isSure) yield* this.cancelTripTask.perform(trip);
  });

  /** Asks before a driver under way is replaced. Returns false if the trip stays with its driver. */
  *mayReassign(trip: Trip, assignment: Assignment): Flow<boolean> {
    const { shift } = trip;
    // A trip has one shift, so the shift is not split.
    const isKept =
      shift && (yield* handOver(this, shift, this.holders(assignment), { canSplit: false })) === 'kept';
    if (!isKept) return true;

    // A colleague may have changed the driver.
    yield* settled(trip.reloadTripTask.perform());
    return false;
  }

  *createTrip(brokerId: string, movement?: Pick<Movement, 'inboundRequirement'>): Flow<Trip> {
    return yield* saveValues(
      this.use(Store).create('equipment-movement-trip'),
      { brokerId, jobNumber: movement?.inboundRequirement?.jobProductionPlan?.jobNumber },
      { include: 'broker,stops,stops.location,stops.stop-requirements' },
    );
  }

  private *addMovement(addition: Addition): Flow {
    const trip = yield* this.placeTask.perform(addition);
    const { assignment } = addition;
    if (!trip || !assignment) return;
    if (!assignment.truckerId) throw refusal('no trucker selected; inform Ovan support!');

    yield* this.reloadAfter(trip, () => dispatchAndAssignDriver(trip, assignment));
  }

  /**
   * Puts a move on a trip. Moves are placed one after another, so that each finds the stops that it can share. If a colleague has
   * already put the move on a trip, it stays there. Otherwise, two lowboys would come for one machine.
   */
  private readonly placeTask = task(
    this,
    { policy: 'enqueue' },
    function* ({ brokerId, movement, trip: chosen }: Addition): Flow<Trip | null> {
      const [open] = yield* recheck(this, asShown([movement], tripsWith), {
        noun: 'move',
        load: (ids) =>
          this.use(QueryAll).byIds('equipment-movement-requirement', ids, {
            include: 'stop-requirements.stop.trip',
          }),
        whyNot: (move, held) => tripsWith(move).some((trip) => !held.includes(trip)) && 'on another trip',
      });
      if (!open) {
        // Loads the trip that has the move, so that the board shows it.
        yield* allSettled(tripsWith(movement).map((trip) => trip.reloadTripTask.perform()));
        return null;
      }

      const [existing] = tripsWith(movement);
      const trip = chosen ?? existing ?? (yield* this.createTrip(brokerId, movement));

      yield* this.reloadAfter(trip, () => createRequirementStop(trip, movement));
      return trip;
    },
  );

  /** If one trip fails, the others are dispatched all the same. */
  private *dispatchEach(
    trips: readonly Trip[],
    assignment: Assignment,
    afterSave?: (dispatched: readonly Trip[]) => void,
  ): Flow {
    const dispatched: Trip[] = [];

    for (const trip of trips) {
      const failures = yield* failuresOf([
        spawn(this, () => this.reloadAfter(trip, () => dispatchAndAssignDriver(trip, assignment))),
      ]);
      this.flash(failures);
      if (failures.length === 0) dispatched.push(trip);
    }
    afterSave?.(dispatched);
  }

  private *reassign(trip: Trip, assignment: Assignment, hasAsked: boolean): Flow {
    const { shift } = trip;
    if (!shift || !(hasAsked || (yield* this.mayReassign(trip, assignment)))) return;

    const { truckerId } = assignment;
    const holders = this.holders(assignment);
    const { sellerOperationsContactId: formerId } = shift;
    const save = function* (): Flow {
      yield* saveValues(shift, holders);
      yield* reopenCheckIn(shift, shift, formerId);

      const planned = yield* shift.load('jobScheduleShift');
      const linedUp = planned && (yield* planned.load('lineupJobScheduleShift'));
      if (linedUp) yield* saveValues(linedUp, { truckerId }, { include: 'trucker' });
    };
    const [failure] = yield* failuresOf([spawn(this, save)]);

    yield* settled(trip.reloadTripTask.perform());
    if (failure)
      this.use(FlashMessages).warning(
        `Failed to reassign trip ${errorObjectsOf(failure)[0]?.detail ?? ''}`.trim(),
      );
  }

  private holders({ driverId = null, trailerId = null, isDraft }: Assignment) {
    const isProposal = isDraft ?? this.use(MovementSettings).isOn('isDraftAssigning');
    return {
      trailerId,
      // Clears the proposed trailer. Otherwise it would replace this one when the driver is confirmed.
      trailerDraftId: null,
      sellerOperationsContactId: isProposal ? null : driverId,
      sellerOperationsContactDraftId: isProposal ? driverId : null,
    };
  }

  private *cancel(trip: Trip): Flow {
    if (!(yield* callOff(trip))) return;

    const moveIds = uniq(compact(trip.dropRequirements.map(({ requirementId }) => requirementId)));
    const isGone = yield* tryDelete(trip, {
      successMessage: 'Trip has been cancelled.',
      failureMessage: 'Trip could not be cancelled.',
      failureType: 'warning',
    });
    // Reloads the trip's moves, which now wait for another trip.
    if (isGone)
      yield* followUp(this, () =>
        this.use(QueryAll).byIds('equipment-movement-requirement', moveIds, { include: 'stop-requirements' }),
      );
  }

  /** Reloads the trip, also after a failure, because a part of the work may have been done. */
  private *reloadAfter(trip: Trip, work: () => Flow): Flow {
    const failures = yield* failuresOf([spawn(this, work)]);
    yield* settled(trip.reloadTripTask.perform());

    if (failures.length > 0) throw failures[0];
  }

  private *showWorking(work: Flow): Flow {
    const notice = this.use(FlashMessages).add({ message: 'Working…', type: 'active', sticky: true });

    try {
      this.flash(yield* failuresOf([spawn(this, () => work)]));
    } finally {
      notice.exitMessage();
    }
  }

  private flash(failures: readonly unknown[]): void {
    for (const failure of failures) {
      if (!(failure instanceof ServerError)) throw failure;
      for (const { detail } of failure.errors) this.use(FlashMessages).error(detail);
    }
  }
}
