/*
 * Parses the parameters of a request's URL into a `Query`. `partsOf` splits each parameter into a
 * family and a key, the values are gathered under both, and `parseQuery` then reads the families
 * it knows. Other families are ignored here, and only a malformed page number is refused.
 */
import { badRequest } from '../engine/refusal';
import { dashed } from '../schema/resource-type';

export interface PageCap {
  rows: number;
  /** Leaves `links.next` out, so that nothing shows that the list was cut. */
  isSilent?: boolean;
}

export interface Query {
  /** By dashed name. */
  filters: Map<string, string>;
  include: string[];
  sort: string[];
  /** By type, spelt as the request spelt it. */
  fields: Map<string, string[]>;
  meta: Map<string, string[]>;
  offset: number;
  /**
   * The smaller of the requested size and the cap: 500 with a cap of 200 gives 200. It is Infinity
   * if there is neither.
   */
  limit: number;
  namesNextPage: boolean;
  namesOnlyIncluded?: boolean;
}

export function parseQuery(parameters: URLSearchParams, cap?: PageCap): Query {
  const families = new Map<string, Map<string, string>>();

  for (const [parameter, value] of parameters) {
    const [family, key] = partsOf(parameter);
    const entries = families.get(family) ?? new Map<string, string>();

    // Repeated parameters add up, so "filter[a][]=1" and "filter[a][]=2" together give "1,2".
    entries.set(key, entries.has(key) ? `${entries.get(key)},${value}` : value);
    families.set(family, entries);
  }

  const entriesOf = (family: string) => [...(families.get(family) ?? [])];
  const listsOf = (family: string) =>
    new Map(entriesOf(family).map(([key, value]) => [key, commaList(value)]));

  return {
    filters: new Map(entriesOf('filter').map(([key, value]) => [dashed(key), value])),
    include: listsOf('include').get('') ?? [],
    sort: listsOf('sort').get('') ?? [],
    fields: listsOf('fields'),
    meta: listsOf('meta'),
    offset: count(parameters, 'page[offset]') ?? 0,
    limit: Math.min(count(parameters, 'page[limit]') ?? Infinity, cap?.rows ?? Infinity),
    namesNextPage: cap !== undefined && !cap.isSilent,
  };
}

/** "filter[a][b]" is the filter "a.b", and "filter[a][]" adds to a list. */
export function partsOf(parameter: string): [family: string, key: string] {
  // A parameter without brackets, such as "include", gets an empty key, which is where
  // `parseQuery` looks for `include` and `sort`.
  const [family = '', ...path] = parameter.split(/[[\]]+/).filter(Boolean);
  return [family, path.join('.')];
}

export function commaList(text: string): string[] {
  return text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);
}

function count(parameters: URLSearchParams, name: string): number | undefined {
  const text = parameters.get(name);
  if (text === null) return undefined;
  // Refuses an empty text, a sign and a fraction as well, so the result is never negative.
  if (!/^\d+$/.test(text)) throw badRequest(`${name} must be a whole number, not "${text}".`, name);
  return Number(text);
}
