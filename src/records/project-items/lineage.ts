import type { Maybe } from '@lib/values/presence';

interface TreeNode<Node> {
  parent: Node | null;
  parentId: Maybe<string>;
}

/** Returns a node and the loaded nodes above it, beginning with the node. */
export function lineageOf<Node extends TreeNode<Node>>(node: Node | null): Node[] {
  const lineage: Node[] = [];
  for (let next = node; next && !lineage.includes(next); next = next.parent) lineage.push(next);

  return lineage;
}

/** Returns the root of a tree. Returns undefined until all nodes above this one are loaded. */
export function rootOf<Node extends TreeNode<Node>>(node: Node | null): Node | undefined {
  return lineageOf(node).find(({ parentId }) => !parentId);
}
