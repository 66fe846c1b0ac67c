// The registry of record types: every class that extends `record('name', …)` or `lightCopy('folder', 'type', …)`.
import { readdirSync, readFileSync } from 'node:fs';

const RECORD_FILE = /^(records|features\/[^/]+\/[^/]+\/records)\/.*(?<!\.test)\.ts$/;
const DECLARATION =
  /export class (\w+)\s+extends\s+(?:record\(\s*'([^']+)'|lightCopy\(\s*(?:'([^']+)'|(\w+)),\s*'([^']+)')/g;

interface DeclaredType {
  className: string;
  /** As other files import it. */
  path: string;
}

/** Every record type by its name. */
export function declaredTypes(): Map<string, DeclaredType> {
  const types = new Map<string, DeclaredType>();
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).map((file) =>
    file.replaceAll('\\', '/'),
  );

  for (const file of files.filter((path) => RECORD_FILE.test(path))) {
    const source = readFileSync(`src/${file}`, 'utf8');

    for (const [, className = '', full, literal, constant, type] of source.matchAll(DECLARATION)) {
      // A long folder name may be a constant of the same file.
      const folder = literal ?? new RegExp(`const ${constant} = '([^']+)'`).exec(source)?.[1];
      const name = full ?? `${folder}.${type}`;
      if (types.has(name)) throw new Error(`The record type "${name}" is declared again in src/${file}`);
      types.set(name, { className, path: `@${file.slice(0, -'.ts'.length)}` });
    }
  }
  return types;
}

export function generate(): Record<string, string> {
  const entries = [...declaredTypes()].map(
    ([name, { path, className }]) => `    '${name}': import('${path}').${className};`,
  );

  return {
    'src/app/record-types/record-types.generated.ts': [
      'export {};',
      '',
      "declare module '@core/store/record-types' {",
      '  interface RecordTypes {',
      ...entries.toSorted(),
      '  }',
      '}',
      '',
    ].join('\n'),
  };
}
