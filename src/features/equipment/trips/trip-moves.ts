import type { Trip } from '@features/equipment/dispatching/trip-plan';
import type {
  Movement,
  MovementLocation,
} from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { sortBy } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';

export function movementsOn(trip: Trip): Movement[] {
  return [
    ...new Set(
      compact(
        sortBy(trip.stops, 'sequenceIndex').flatMap((stop) =>
          stop.stopRequirements.map(({ requirement }) => requirement),
        ),
      ),
    ),
  ];
}

/**
 * Returns the move that already waits to take the machine back to this place. Somebody may have asked for it on the plan. With a
 * second move, another lowboy could come for the machine.
 */
export function plannedWayBack(
  outward: Movement | null,
  place: MovementLocation | null | undefined,
): Movement | undefined {
  const move = outward?.inboundRequirement?.outboundMovementRequirement;
  const isWaiting = move?.isAhead && move.stopRequirements.length === 0;

  return isWaiting && move.equipmentId === outward?.equipmentId && move.destination === place
    ? move
    : undefined;
}
