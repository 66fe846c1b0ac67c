import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { canWork } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { type CrewRow, isHeldBy } from '../rows/row-rules';

/** The plan's saved requirements, people first. */
export function requirementsOf(plan: CrewPlan): AssignableRequirement[] {
  const all: AssignableRequirement[] = [...plan.laborRequirements, ...plan.equipmentRequirements];

  return all.filter(({ isNew }) => !isNew);
}

/**
 * Returns the requirement that a drop on the row changes. In this order: the one that the row's resource fills already; of the
 * same kind, the one that the card is dragged from; an open one; that of somebody who has left; one that somebody else fills.
 */
export function requirementFor(
  requirements: readonly AssignableRequirement[],
  row: CrewRow,
  left: Maybe<AssignableRequirement>,
): AssignableRequirement | null {
  const ofKind = requirements.filter(({ crewType }) => crewType === row.crewType);
  const suitable = ofKind.filter(({ classificationId }) => classificationId === row.classificationId);

  return (
    ofKind.find((each) => isHeldBy(holderOf(each), row)) ??
    suitable.find((each) => each === left) ??
    suitable.find(({ isAssigned }) => !isAssigned) ??
    suitable.find(({ resource }) => resource && !canWork(resource)) ??
    suitable[0] ??
    null
  );
}

/** Returns the person or machine that fills the requirement, or the one that is planned for it. */
export function holderOf(requirement: AssignableRequirement) {
  const { crewType, newResourceId } = requirement;
  if (newResourceId) return { crewType, resourceId: newResourceId };

  return {
    crewType,
    resourceId: requirement.resourceId,
    userId: 'userId' in requirement ? requirement.userId : null,
  };
}
