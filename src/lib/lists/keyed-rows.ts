import type { Maybe } from '../values/presence';

/** A table's rows as objects, each keyed by the headers. Without headers there are none. */
export function keyedRows(
  headers: Maybe<readonly string[]>,
  values: Maybe<readonly (readonly unknown[])[]>,
): Record<string, unknown>[] {
  if (!headers?.length || !values) return [];

  return values.map((cells) => Object.fromEntries(headers.map((header, index) => [header, cells[index]])));
}
