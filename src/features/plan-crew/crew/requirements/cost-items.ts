import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';

type Named = { name: Maybe<string> } | null;

interface CostItem {
  projectCostClassification: Named;
  projectResourceClassification: Named;
}

const SHORTEST_QUERY = 2;

/** Whether every word of the cost classification's name occurs in the requirement's classification. */
export function isSuggestedFor(
  { projectCostClassification }: CostItem,
  classificationName: Maybe<string>,
): boolean {
  const name = projectCostClassification?.name?.toLowerCase();

  return !!name && name.split(' ').every((word) => classificationName?.toLowerCase().includes(word));
}

export function getFilteredCostItems<T extends CostItem>(
  items: readonly T[],
  { resourceName, query }: { resourceName: string | null; query: string },
): T[] {
  return items.filter(
    (item) =>
      (resourceName === null || item.projectResourceClassification?.name === resourceName) &&
      (query.length < SHORTEST_QUERY || containsText(item.projectCostClassification?.name, query)),
  );
}
