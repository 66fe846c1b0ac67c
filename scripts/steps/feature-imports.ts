import { posix } from 'node:path';

/** The texts of files, by their paths from the project's root. */
export type Sources = Record<string, string>;

export interface FeatureImport {
  file: string;
  /** The imported file, as a path from the project's root without its extension. */
  target: string;
  /** The features of the two files, such as "plans/status". */
  from: string;
  to: string;
}

const IMPORT = /\b(?:from |import\(|import )'([^']+)'/g;

/** "src/features/plan-pages/list/rows/plan-row.tsx" is of the feature "plan-pages/list". */
function featureOf(path: string): string | undefined {
  return /^src\/features\/([^/]+\/[^/]+)\//.exec(path)?.[1];
}

/** Every import that leads from one feature into another, also of a type or on demand. */
export function featureImports(sources: Sources): FeatureImport[] {
  return Object.entries(sources).flatMap(([file, source]) =>
    [...source.matchAll(IMPORT)].flatMap(([, name = '']) => {
      const target = name.startsWith('.') ? posix.join(file, '..', name) : name.replace(/^@/, 'src/');
      const [from, to] = [featureOf(file), featureOf(target)];

      return from && to && from !== to ? [{ file, target, from, to }] : [];
    }),
  );
}
