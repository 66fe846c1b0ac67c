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
  const stops = sortBy(
    trip.stops.filter((stop) => !stop.isCompleted),
    'sequenceIndex',
  );
  const placed = (kind: 'origin' | 'destination') =>
    stops.find((stop) =>
      stop.stopRequirements.some((each) => each.kind === kind && each.requirement === movement),
    );

  const drop =
    placed('destination') ?? stops.findLast(({ locationId }) => locationId === movement.destinationId);
  const pickup =
    placed('origin') ??
    stops.find(
      (stop) => stop.locationId === movement.originId && (!drop || stops.indexOf(stop) < stops.indexOf(drop)),
    );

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
