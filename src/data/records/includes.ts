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
