import type { Maybe } from '../values/presence';

/** The ids that the router finds in a path, including those of parent routes. */
export interface RecognizedPath {
  params: Readonly<Record<string, Maybe<string>>>;
  query: Readonly<Record<string, Maybe<string>>>;
}

/**
 * Returns the record's id from a pasted text. That can be the id itself, or the address of one of the record's screens.
 * Pass the route tree's `recognize`.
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
