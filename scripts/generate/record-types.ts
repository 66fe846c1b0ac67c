// The registry of record types: every class that extends `record('name', …)` or `lightCopy('folder', 'type', …)`, and every row
// of a table of `lightCopies('folder', { … })`.
import { readdirSync, readFileSync } from 'node:fs';

const RECORD_FILE = /^(records|features\/[^/]+\/[^/]+\/records)\/.*(?<!\.test)\.ts$/;
const DECLARATION =
  /export class (\w+)\s+extends\s+(?:record\(\s*'([^']+)'|lightCopy\(\s*(?:'([^']+)'|(\w+)),\s*'([^']+)')/g;

const TABLE = /export const (\w+) = lightCopies\((?:'([^']+)'|(\w+)), \{(.*?)\}\);/gs;
const ROW = /([\w-]+)'?: \[/g;

interface DeclaredType {
  className: string;
  /** Of the table that holds the class. */
  row?: string;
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
    const path = `@${file.slice(0, -'.ts'.length)}`;
    // A long folder name may be a constant of the same file.
    const folderOf = (literal?: string, constant?: string) =>
      literal ?? new RegExp(`const ${constant} = '([^']+)'`).exec(source)?.[1];
    const add = (name: string, type: DeclaredType) => {
      if (types.has(name)) throw new Error(`The record type "${name}" is declared again in src/${file}`);
      types.set(name, type);
    };

    for (const [, className = '', full, literal, constant, type] of source.matchAll(DECLARATION))
      add(full ?? `${folderOf(literal, constant)}.${type}`, { className, path });

    for (const [, className = '', literal, constant, rows = ''] of source.matchAll(TABLE))
      for (const [, row] of rows.matchAll(ROW))
        add(`${folderOf(literal, constant)}.${row}`, { className, row, path });
  }
  return types;
}

export function generate(): Record<string, string> {
  const entries = [...declaredTypes()].map(([name, { path, className, row }]) =>
    row
      ? `    '${name}': InstanceType<(typeof import('${path}').${className})['${row}']>;`
      : `    '${name}': import('${path}').${className};`,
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
