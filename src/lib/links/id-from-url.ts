import type { Maybe } from '../values/presence';

/** The parameters that the router finds in a path. They include those of the enclosing routes. */
export interface RecognizedPath {
  params: Readonly<Record<string, Maybe<string>>>;
  query: Readonly<Record<string, Maybe<string>>>;
}

/**
 * Reads a record's id from what a user pasted: the id itself, or the address of one of the record's screens.
 * `recognize` is the route tree's.
 */
export function idFromUrl(
  pasted: string,
  paramStem: string,
  recognize: (path: string) => Maybe<RecognizedPath>,
): number | null {
  const text = pasted.trim();
  if (/^\d+$/.test(text)) return Number(text);

  const path = /^https?:[^#]*#(.+)/i.exec(text)?.[1];
  const route = path ? recognize(path) : undefined;
  const id = Number.parseInt(route?.params[`${paramStem}_id`] ?? route?.query.planId ?? '', 10);

  return Number.isNaN(id) ? null : id;
}
