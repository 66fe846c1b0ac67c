import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { type CrewRow, isHeldBy } from '../rows/row-rules';

/** The plan's saved requirements, people first. */
export function requirementsOf(plan: CrewPlan): AssignableRequirement[] {
  const all: AssignableRequirement[] = [...plan.laborRequirements, ...plan.equipmentRequirements];

  return all.filter(({ isNew }) => !isNew);
}

/**
 * Which requirement a drop on the row is about: the one that its resource holds already, else one of its kind. That is
 * the place that the drop leaves, then an open one, and only then a colleague's.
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
    suitable[0] ??
    null
  );
}

/** With the holder that is planned for it, if there is one. */
export function holderOf(requirement: AssignableRequirement) {
  const { crewType, newResourceId } = requirement;
  if (newResourceId) return { crewType, resourceId: newResourceId };

  return {
    crewType,
    resourceId: requirement.resourceId,
    userId: 'userId' in requirement ? requirement.userId : null,
  };
}
