import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostClassification } from '@records/project-items/project-cost-classification';
import { ProjectRevenueClassification } from '@records/project-items/project-revenue-classification';
import type { Classification } from '../classification-options-loader';

/** The classifications of one branch, or those that all branches share. */
export interface ClassificationGroup {
  brokerId: string | null;
  classifications: readonly ClassificationNode[];
}

export interface ClassificationNode {
  classification: Classification;
  depth: number;
}

/** Returns the classification's name in the branch's other systems. */
export function externalIdOf(classification: Classification): Maybe<string> {
  if (classification instanceof ProjectCostClassification)
    return classification.externalBrokerProjectCostClassificationId;

  return classification instanceof ProjectRevenueClassification
    ? classification.externalBrokerProjectRevenueClassificationId
    : null;
}

/** Returns the trees, sorted by name. A search keeps the classifications that match, with all their parents and children. */
export function classificationGroups(
  all: readonly Classification[],
  brokerId: Maybe<string>,
  nameOrId: string,
): ClassificationGroup[] {
  const classifications = all.filter((each) => !each.brokerId || each.brokerId === brokerId);
  const childrenOf = groupToMap(classifications, ({ parentId }) => parentId ?? '');
  const query = nameOrId.trim();
  const isMatch = (each: Classification) =>
    !query || [each.id, externalIdOf(each)].includes(query) || containsText(each.name, query);

  function nodesOf(
    siblings: readonly Classification[],
    depth: number,
    isShown: boolean,
  ): ClassificationNode[] {
    return sortBy(siblings, 'name').flatMap((classification) => {
      const isFound = isShown || isMatch(classification);
      const beneath = nodesOf(childrenOf.get(classification.id) ?? [], depth + 1, isFound);

      return isFound || beneath.length > 0 ? [{ classification, depth }, ...beneath] : [];
    });
  }

  const roots = groupToMap(childrenOf.get('') ?? [], (root) => root.brokerId ?? null);

  return sortBy([...roots], ([, group]) => sortBy(group, 'name')[0]?.name)
    .map(([owner, group]) => ({ brokerId: owner, classifications: nodesOf(group, 0, false) }))
    .filter((group) => group.classifications.length > 0);
}
