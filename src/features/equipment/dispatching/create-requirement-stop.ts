import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { sortBy } from '@lib/lists/sort-by';
import type { Trip } from './trip-plan';

type Stop = RecordOf<'equipment-movement-stop'>;

/**
 * Adds a pickup and a drop to the trip. They use the trip's open stops at those places, or new stops. After a refusal, the next
 * try adds only what is missing.
 */
export function* createRequirementStop(trip: Trip, movement: Movement): Flow {
  const store = trip.use(Store);
  // The driver may have completed a stop since the board was loaded, and would leave this machine there.
  yield* trip.reload({ include: 'stops.stop-completion,stops.location,stops.stop-requirements' });
  const stops = sortBy(
    trip.stops.filter((stop) => !stop.isCompleted),
    'sequenceIndex',
  );
  const placed = (kind: 'origin' | 'destination') =>
    stops.find((stop) =>
      stop.stopRequirements.some((each) => each.kind === kind && each.requirement === movement),
    );

  const shared = {
    pickup: stops.find(({ locationId }) => locationId === movement.originId),
    drop: stops.findLast(({ locationId }) => locationId === movement.destinationId),
  };
  // A lowboy that brings a machine to a job can take another one back. It then stops twice at the yard. The machine that a plan
  // awaits comes first.
  if (shared.pickup && shared.drop && stops.indexOf(shared.drop) <= stops.indexOf(shared.pickup))
    shared[movement.inboundRequirement ? 'pickup' : 'drop'] = undefined;

  const pickup = placed('origin') ?? shared.pickup;
  const drop = placed('destination') ?? shared.drop;

  // A new stop for the pickup goes just before the drop.
  yield* add('origin', pickup ?? (yield* addStop(movement.origin, drop?.sequenceIndex)));
  yield* add('destination', drop ?? (yield* addStop(movement.destination)));

  function* add(kind: 'origin' | 'destination', stop: Stop): Flow {
    if (!placed(kind))
      yield* saveValues(
        store.create('equipment-movement-stop-requirement'),
        { kind, stop, requirement: movement },
        { include: 'stop,requirement' },
      );
  }

  function addStop(location: Stop['location'], position?: Stop['sequenceIndex']) {
    return saveValues(
      store.create('equipment-movement-stop'),
      { trip, location, ...(typeof position === 'number' && { sequencePosition: position }) },
      { include: 'trip,location' },
    );
  }
}
