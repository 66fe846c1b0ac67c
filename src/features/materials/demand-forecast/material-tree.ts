import { type Group, groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';

interface Named {
  materialType: { fullyQualifiedName: Maybe<string> };
}

export interface MaterialTreeNode<Quantity> {
  fullyQualifiedName: string;
  /** Of this type and of all beneath it. */
  materialQuantities: Quantity[];
  /** Of exactly this type. */
  ownQuantities: Quantity[];
  children: MaterialTreeNode<Quantity>[];
}

const pathOf = ({ materialType }: Named) => (materialType.fullyQualifiedName ?? '').split(':');

/** The roots, by name. A quantity of "A:B:C" counts under "A", "A:B" and "A:B:C". */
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

/** Every node without a descendant, also a root. */
export function leavesOf<Quantity>(
  nodes: readonly MaterialTreeNode<Quantity>[],
): MaterialTreeNode<Quantity>[] {
  return nodes.flatMap((node) => (node.children.length > 0 ? leavesOf(node.children) : node));
}

/** Plans are one job when they share a job number, or have none and share a name. */
export function byJob<Quantity extends { plan: { jobNumber: Maybe<string>; jobName: Maybe<string> } }>(
  quantities: readonly Quantity[],
): Group<Quantity>[] {
  return [
    ...groupToMap(quantities, ({ plan }) =>
      plan.jobNumber ? `number ${plan.jobNumber}` : `name ${plan.jobName ?? ''}`,
    ).values(),
  ];
}
