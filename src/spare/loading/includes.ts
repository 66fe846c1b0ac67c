import type { IncludeTree } from '@data/records/includes';

/** Returns the includes under `key`, from the highest level that has any. */
export function findIncludes(tree: IncludeTree, key: string): IncludeTree | null {
  const branches = tree.flatMap((branch) => (typeof branch === 'string' ? [] : Object.entries(branch)));
  const found = branches.findLast(([name]) => name === key)?.[1];
  if (found?.length) return found;

  const nextLevel = branches.flatMap(([name, subtree]) => (name === key ? [] : subtree));
  return nextLevel.length > 0 ? findIncludes(nextLevel, key) : null;
}
