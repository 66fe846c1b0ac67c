import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Objective, ObjectiveTree } from './objective-tree';

interface PlayFilter {
  isForProject: boolean;
  search: string;
  stakeholderClassificationId?: Maybe<string>;
}

/**
 * Returns the plays that match, sorted by name. If a group of stakeholders is chosen, the plays that concern it most come first.
 */
export function playsFor(
  objectives: readonly Objective[],
  tree: ObjectiveTree,
  { isForProject, search, stakeholderClassificationId }: PlayFilter,
): Objective[] {
  const scope = isForProject ? 'project' : 'organization';
  const plays = objectives.filter(
    (objective) =>
      objective.isTemplate &&
      !objective.isNew &&
      !objective.parentId &&
      (objective.templateScope === scope || objective.templateScope === 'match_all') &&
      tree.matchesSearch(objective, search),
  );

  const interestOf = (play: Objective) =>
    play.objectiveStakeholderClassifications.find(
      (each) => each.stakeholderClassificationId === stakeholderClassificationId,
    )?.interestDegree ?? 0;
  const byName = sortBy(plays, 'label');
  if (!stakeholderClassificationId) return byName;

  return [
    ...sortByDescending(
      byName.filter((play) => interestOf(play) > 0),
      interestOf,
    ),
    ...byName.filter((play) => interestOf(play) === 0),
  ];
}
