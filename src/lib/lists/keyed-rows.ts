import type { Maybe } from '../values/presence';

/** Turns a table's rows into objects whose keys are the headers. Without headers, returns an empty list. */
export function keyedRows(
  headers: Maybe<readonly string[]>,
  values: Maybe<readonly (readonly unknown[])[]>,
): Record<string, unknown>[] {
  if (!headers?.length || !values) return [];

  return values.map((cells) => Object.fromEntries(headers.map((header, index) => [header, cells[index]])));
}
