import { isPresent, type Maybe } from '@lib/values/presence';
import { Cube, type Cell, type Dimension } from './cube';

type Row = Readonly<Record<string, unknown>>;

/** A summary as the server sends it: grouping columns, metric columns, and a row for each combination. */
export interface Summary {
  attributeHeaders?: Maybe<readonly string[]>;
  metricHeaders?: Maybe<readonly string[]>;
  rows?: Maybe<readonly Row[]>;
}

export function buildSummaryCube(summary: Summary): Cube;
export function buildSummaryCube(summary: Maybe<Summary>): Cube | undefined;
export function buildSummaryCube(summary: Maybe<Summary>): Cube | undefined {
  if (!summary) return undefined;

  const rows = summary.rows ?? [];
  const dimensions = dimensionsOf(summary.attributeHeaders ?? [], rows);
  return new Cube(dimensions, cellsOf(dimensions, summary.metricHeaders ?? [], rows));
}

function dimensionsOf(headers: readonly string[], rows: readonly Row[]): Dimension[] {
  const rootOf = (name: string) => (headers.includes(name) ? name : `${name}_id`);
  const names = dimensionNames(headers);
  const roots = names.map(rootOf);

  return names.map((id) => {
    const root = rootOf(id);
    const columns = headers.filter((header) => header.startsWith(`${id}_`) && !roots.includes(header));
    const textsOf = (column: string) => new Map(rows.map((row) => [textOf(row[root]), textOf(row[column])]));

    return {
      id,
      root,
      items: [...new Set(rows.map((row) => textOf(row[root])))],
      attributes: new Map(columns.map((column) => [column, textsOf(column)])),
    };
  });
}

/** Finds the dimensions of a summary. "trucker_id" and "trucker_name" both belong to the dimension "trucker". */
function dimensionNames(headers: readonly string[]): string[] {
  const names: string[] = [];

  for (const header of headers) {
    const isNewDimension = (prefix: string) =>
      (headers.includes(prefix) || headers.includes(`${prefix}_id`)) &&
      headers.some((other) => other !== header && other.startsWith(prefix)) &&
      !names.some((name) => name.startsWith(prefix));

    const name =
      leadingWords(header).find((prefix) => names.includes(prefix) || isNewDimension(prefix)) ?? header;
    if (!names.includes(name)) names.push(name);
  }

  return names;
}

/** For "job_site_id", returns "job_site" and "job". */
function leadingWords(header: string): string[] {
  return [...header.matchAll(/(?<=[^_])_/g)].map(({ index }) => header.slice(0, index)).toReversed();
}

/** If two rows have the same items, the later value wins. */
function cellsOf(dimensions: readonly Dimension[], metrics: readonly string[], rows: readonly Row[]): Cell[] {
  const cells = new Map<string, Cell>();

  for (const row of rows) {
    const items = Object.fromEntries(dimensions.map(({ id, root }) => [id, textOf(row[root])]));
    const key = JSON.stringify(items);
    const measures = { ...cells.get(key)?.measures };

    for (const metric of metrics) {
      if (isPresent(row[metric])) measures[metric] = Number.parseFloat(textOf(row[metric]));
    }
    cells.set(key, { items, measures });
  }

  return [...cells.values()];
}

function textOf(value: unknown): string {
  if (value == null) return '';
  return typeof value === 'string' ? value : JSON.stringify(value);
}
