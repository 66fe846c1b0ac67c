/** Relationships to include: a path such as 'customer', or an object that maps a relationship to those beneath it. */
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

/** Writes `[{ a: ['b'] }, 'c']` as "a,a.b,c". */
export function joinIncludes(tree: IncludeTree): string {
  return pathsOf(tree).join(',');
}
