import { posix } from 'node:path';

/** For each feature, the features that it imports, each with one file that does so. */
type Dependencies = Map<string, Map<string, string>>;

const IMPORT = /\b(?:from |import\(|import )'([^']+)'/g;

/** "src/features/plans/list/rows/plan-row.tsx" is of the feature "plans/list". */
function featureOf(path: string): string | undefined {
  return /^(?:src\/|@)features\/([^/]+\/[^/]+)\//.exec(path)?.[1];
}

function dependenciesOf(sources: Record<string, string>): Dependencies {
  const dependencies: Dependencies = new Map();

  for (const [path, source] of Object.entries(sources)) {
    const feature = featureOf(path);
    if (!feature) continue;

    const imported = dependencies.get(feature) ?? new Map<string, string>();
    dependencies.set(feature, imported);

    for (const [, target = ''] of source.matchAll(IMPORT)) {
      const other = featureOf(target.startsWith('.') ? posix.join(path, '..', target) : target);
      if (other && other !== feature) imported.set(other, path);
    }
  }

  return dependencies;
}

/** Features that import one another in a circle, given their files' texts by path. A circle is the list of its steps. */
export function featureCircles(sources: Record<string, string>): string[][] {
  const dependencies = dependenciesOf(sources);
  const visited = new Set<string>();
  const circles: string[][] = [];

  function visit(feature: string, way: readonly { from: string; step: string }[]): void {
    const start = way.findIndex(({ from }) => from === feature);
    if (start >= 0) circles.push(way.slice(start).map(({ step }) => step));
    if (visited.has(feature)) return;

    visited.add(feature);
    for (const [other, file] of dependencies.get(feature) ?? [])
      visit(other, [...way, { from: feature, step: `${file} imports ${other}` }]);
  }

  for (const feature of dependencies.keys()) visit(feature, []);
  return circles;
}
