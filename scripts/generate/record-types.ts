// The registry of record types: every class that extends `record('name', …)` or `lightCopy('folder', 'type', …)`, and every row
// of a table of `lightCopies('folder', { … })`.
import { readdirSync, readFileSync } from 'node:fs';

const RECORD_FILE = /^(records|features\/[^/]+\/[^/]+\/records)\/.*(?<!\.test)\.ts$/;
const DECLARATION =
  /export class (\w+)\s+extends\s+(?:record\(\s*'([^']+)'|lightCopy\(\s*(?:'([^']+)'|(\w+)),\s*'([^']+)')/g;

const TABLE = /export const (\w+) = lightCopies\((?:'([^']+)'|(\w+)), \{(.*?)\}\);/gs;
const ROW = /([\w-]+)'?: \[/g;

interface DeclaredType {
  exportName: string;
  tableKey?: string;
  importPath: string;
}

/** Every record type by its name. */
export function declaredTypes(): Map<string, DeclaredType> {
  const types = new Map<string, DeclaredType>();
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).map((file) =>
    file.replaceAll('\\', '/'),
  );

  for (const file of files.filter((path) => RECORD_FILE.test(path))) {
    const source = readFileSync(`src/${file}`, 'utf8');
    const importPath = `@${file.slice(0, -'.ts'.length)}`;
    // A long folder name may be a constant of the same file.
    const folderOf = (literal?: string, constant?: string) =>
      literal ?? new RegExp(`const ${constant} = '([^']+)'`).exec(source)?.[1];
    const add = (name: string, type: DeclaredType) => {
      if (types.has(name)) throw new Error(`The record type "${name}" is declared again in src/${file}`);
      types.set(name, type);
    };

    for (const [, exportName = '', full, literal, constant, type] of source.matchAll(DECLARATION))
      add(full ?? `${folderOf(literal, constant)}.${type}`, { exportName, importPath });

    for (const [, exportName = '', literal, constant, rows = ''] of source.matchAll(TABLE))
      for (const [, tableKey] of rows.matchAll(ROW))
        add(`${folderOf(literal, constant)}.${tableKey}`, { exportName, tableKey, importPath });
  }
  return types;
}

export function generate(): Record<string, string> {
  const entries = [...declaredTypes()].map(([name, { importPath, exportName, tableKey }]) =>
    tableKey
      ? `    '${name}': InstanceType<(typeof import('${importPath}').${exportName})['${tableKey}']>;`
      : `    '${name}': import('${importPath}').${exportName};`,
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
