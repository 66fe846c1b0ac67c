/** Relationship paths, and objects that map a relationship to the tree beneath it. */
export type IncludeTree = readonly (string | Readonly<Record<string, IncludeTree>>)[];

function pathsOf(tree: IncludeTree): string[] {
  return tree.flatMap((branch) =>
    typeof branch === 'string'
      ? branch
      : Object.entries(branch).flatMap(([key, subtree]) => [
          key,
          ...pathsOf(subtree).map((path) => `${key}.${path}`),
        ]),
  );
}

/** `[{ a: ['b'] }, 'c']` as "a,a.b,c". */
export function joinIncludes(tree: IncludeTree): string {
  return pathsOf(tree).join(',');
}

/** The shallowest non-empty subtree under `key`. */
export function findIncludes(tree: IncludeTree, key: string): IncludeTree | null {
  const branches = tree.flatMap((branch) => (typeof branch === 'string' ? [] : Object.entries(branch)));
  const found = branches.findLast(([name]) => name === key)?.[1];
  if (found?.length) return found;

  const nextLevel = branches.flatMap(([name, subtree]) => (name === key ? [] : subtree));
  return nextLevel.length > 0 ? findIncludes(nextLevel, key) : null;
}
