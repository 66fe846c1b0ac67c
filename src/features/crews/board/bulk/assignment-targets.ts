import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

export interface AssignmentChoice {
  crewType: CrewType;
  classificationId: string;
  resourceId: string;
  /** Whose places are taken over. */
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

/** Which of a plan's requirements the resource gets; nothing for a plan that stays as it is. */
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
