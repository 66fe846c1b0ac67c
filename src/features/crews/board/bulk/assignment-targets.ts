import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

export interface AssignmentChoice {
  crewType: CrewType;
  classificationId: string;
  resourceId: string;
  /** The people or machines that this one replaces. */
  replacedIds: readonly string[];
  /** Plans that have the resource already are left alone. */
  keepsAssigned: boolean;
  /** Open requirements keep their times and notes. */
  keepsEmpty: boolean;
}

type Requirement = Pick<
  AssignableRequirement,
  'id' | 'crewType' | 'classificationId' | 'resourceId' | 'isAssigned'
>;

interface Target<R> {
  /** Null for a new one. */
  requirement: R | null;
  takesSharedValues: boolean;
}

/** Returns the plan's requirement that the resource will fill. Returns null if the plan stays as it is. */
export function assignmentTarget<R extends Requirement>(
  requirements: readonly R[],
  choice: AssignmentChoice,
): Target<R> | null {
  const matching = requirements.filter(
    (each) => each.crewType === choice.crewType && each.classificationId === choice.classificationId,
  );
  const assigned = matching.find(({ resourceId }) => resourceId === choice.resourceId);
  const empty = matching.find(({ isAssigned }) => !isAssigned);
  if (assigned && choice.keepsAssigned) return null;

  const replaced = matching.find(({ resourceId }) => resourceId && choice.replacedIds.includes(resourceId));

  return {
    requirement: replaced ?? assigned ?? empty ?? null,
    takesSharedValues: !!replaced || !!assigned || !empty || !choice.keepsEmpty,
  };
}
