import { featureImports, type Sources } from './feature-imports';

const areaOf = (path: string) => path.split('/')[2] ?? '';

/** Returns a message for each folder that is not among the areas, and for each import from a later area. */
export function areaFaults(sources: Sources, areas: readonly string[]): string[] {
  const unlisted = [...new Set(Object.keys(sources).map(areaOf))]
    .filter((area) => !areas.includes(area))
    .map((area) => `src/features/${area} is not an area. Give it a place in scripts/steps/areas.ts.`);
  if (unlisted.length > 0) return unlisted;

  return featureImports(sources).flatMap(({ file, target }) => {
    const [own, other] = [areaOf(file), areaOf(target)];
    if (areas.indexOf(other) <= areas.indexOf(own)) return [];

    return [
      `${file} imports ${target},\n` +
        `  but "${other}" comes after "${own}" (see "Areas" in ARCHITECTURE.md).\n` +
        `  If it is a piece that both need, it belongs in "${own}" or earlier.\n` +
        `  If this file gathers pieces into a page, it belongs in "${other}" or later; or let it take the piece as a prop.`,
    ];
  });
}
