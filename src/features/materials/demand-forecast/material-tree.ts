import { type Group, groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';

interface Named {
  materialType: { fullyQualifiedName: Maybe<string> };
}

export interface MaterialTreeNode<Quantity> {
  fullyQualifiedName: string;
  /** The quantities of this type and of all types beneath it. */
  materialQuantities: Quantity[];
  /** The quantities of exactly this type. */
  ownQuantities: Quantity[];
  children: MaterialTreeNode<Quantity>[];
}

const pathOf = ({ materialType }: Named) => (materialType.fullyQualifiedName ?? '').split(':');

/**
 * Returns the base materials by name, each with its types beneath it. A quantity of "A:B:C" counts under "A", "A:B" and "A:B:C".
 */
export function materialQuantitiesTree<Quantity extends Named>(
  quantities: readonly Quantity[],
  depth = 1,
): MaterialTreeNode<Quantity>[] {
  return [...groupToMap(quantities, (quantity) => pathOf(quantity).slice(0, depth).join(':'))]
    .toSorted(([a], [b]) => a.localeCompare(b))
    .map(([fullyQualifiedName, materialQuantities]) => ({
      fullyQualifiedName,
      materialQuantities,
      ownQuantities: materialQuantities.filter((quantity) => pathOf(quantity).length === depth),
      children: materialQuantitiesTree(
        materialQuantities.filter((quantity) => pathOf(quantity).length > depth),
        depth + 1,
      ),
    }));
}

/** Returns all types that have no types beneath them. A base material can be one of them. */
export function leavesOf<Quantity>(
  nodes: readonly MaterialTreeNode<Quantity>[],
): MaterialTreeNode<Quantity>[] {
  return nodes.flatMap((node) => (node.children.length > 0 ? leavesOf(node.children) : node));
}

/** Groups quantities by job. Plans with the same job number are one job. Without a number, the job's name counts. */
export function byJob<Quantity extends { plan: { jobNumber: Maybe<string>; jobName: Maybe<string> } }>(
  quantities: readonly Quantity[],
): Group<Quantity>[] {
  return [
    ...groupToMap(quantities, ({ plan }) =>
      plan.jobNumber ? `number ${plan.jobNumber}` : `name ${plan.jobName ?? ''}`,
    ).values(),
  ];
}
