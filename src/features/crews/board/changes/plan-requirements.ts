import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { type CrewRow, isHeldBy, kindOf } from '../rows/row-rules';

/** The plan's saved requirements, people first. */
export function requirementsOf(plan: CrewPlan): AssignableRequirement[] {
  const all: AssignableRequirement[] = [...plan.laborRequirements, ...plan.equipmentRequirements];

  return all.filter(({ isNew }) => !isNew);
}

/** Which requirement a drop on the row is about: the one that its resource holds already, else the first of its kind. */
export function requirementFor(
  requirements: readonly AssignableRequirement[],
  row: CrewRow,
): AssignableRequirement | null {
  const ofKind = requirements.filter(({ crewType }) => crewType === kindOf(row));

  return (
    ofKind.find((requirement) => isHeldBy(holderOf(requirement), row)) ??
    ofKind.find(({ classificationId }) => classificationId === row.classificationId) ??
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
