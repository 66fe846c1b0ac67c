import { featureImports, type Sources } from './feature-imports';

/** For each feature, the features that it imports, each with one file that does so. */
function dependenciesOf(sources: Sources): Map<string, Map<string, string>> {
  const dependencies = new Map<string, Map<string, string>>();

  for (const { file, from, to } of featureImports(sources)) {
    dependencies.set(from, (dependencies.get(from) ?? new Map<string, string>()).set(to, file));
  }

  return dependencies;
}

/** Features that import one another in a circle. A circle is the list of its steps. */
export function featureCircles(sources: Sources): string[][] {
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
