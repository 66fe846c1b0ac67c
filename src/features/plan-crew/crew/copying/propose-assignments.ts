import type { Plan } from '@features/plans/editor/plan-editor';
import { groupRecordsBy } from '@lib/lists/group-by';
import { CrewRequirementForm } from '../crew-requirement-form';
import { activeHolderOf, isFilledBy, type Requirement, requirementsOf, RESOURCE_TYPES } from '../plan-crew';

export interface Proposal {
  requirement: Requirement;
  form: CrewRequirementForm;
  /** The person or machine that would fill the requirement, if it is open and the other plan had somebody for it. */
  proposed: Requirement['resource'];
}

/**
 * Pairs each of the plan's requirements with one of the same classification on the other plan. It begins with the other plan's
 * last.
 */
export function proposeAssignments(plan: Plan, source: Plan): Proposal[] {
  return RESOURCE_TYPES.flatMap((resourceType) => {
    const offered = requirementsOf(source, resourceType)
      .filter((each) => !each.isAssigned || activeHolderOf(each))
      .toReversed();
    const groups = groupRecordsBy(requirementsOf(plan, resourceType), {
      groupKey: 'classificationId',
      sortKey: 'classificationName',
    });

    return groups.flatMap((group) => {
      const alike: (Requirement | undefined)[] = offered.filter(
        ({ classificationId }) => classificationId === group[0].classificationId,
      );

      // Pairs those who are on both plans with themselves. Otherwise, they could be proposed for a second position.
      for (const [index, own] of group.entries()) {
        const same = alike.findIndex((each) => each?.resource && isFilledBy(own, each.resource));
        if (same !== -1) [alike[index], alike[same]] = [alike[same], alike[index]];
      }

      return group.map((requirement, index) => {
        const form = new CrewRequirementForm(plan.app, requirement);
        const proposed = requirement.isAssigned ? null : (alike[index]?.resource ?? null);
        if (proposed) form.stage({ resourceId: proposed.id });

        return { requirement, form, proposed };
      });
    });
  });
}
