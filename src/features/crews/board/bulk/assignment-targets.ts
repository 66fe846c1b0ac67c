import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

export interface AssignmentChoice {
  crewType: CrewType;
  classificationId: string;
  resourceId: string;
  /** Ids of the people or machines whose places `resourceId` takes. */
  replacedIds: readonly string[];
  /** If true, plans that have the resource already stay as they are. */
  keepsAssigned: boolean;
  /** If true, an open requirement that gets the resource keeps its times and notes. */
  keepsEmpty: boolean;
}

type Requirement = Pick<
  AssignableRequirement,
  'id' | 'crewType' | 'classificationId' | 'resourceId' | 'isAssigned'
>;

interface Target<R> {
  /** Null to add a new requirement. */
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
