import { Store } from '@data/store/store';
import type { Requirement } from './plan-crew';

/** A machine stays on its requirement while a move is planned to bring it there or take it away. */
export function whyNotUnassignable(requirement: Requirement): string | undefined {
  const movementIds = requirement
    .use(Store)
    .peekAll('equipment-movement-requirement')
    .filter(
      (move) =>
        requirement.isAssigned &&
        move.equipmentId === requirement.resourceId &&
        [move.inboundRequirementId, move.outboundRequirementId].includes(requirement.id),
    )
    .map(({ id }) => id);

  return movementIds.length > 0
    ? `Cannot unassign resource because it is assigned to a movement requirement : [${movementIds.join(', ')}]`
    : undefined;
}
