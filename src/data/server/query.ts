import { type IncludeTree, joinIncludes } from '../records/includes';

type Names = string | readonly string[];

/** A request's parameters. Keys go to the server exactly as they are written here. */
export interface Query {
  filter?: object;
  include?: string | IncludeTree;
  sort?: Names;
  page?: { limit?: number; offset?: number };
  /** By the server's type: `{ 'job-sites': 'name,address' }`. */
  fields?: Readonly<Record<string, Names | undefined>>;
  meta?: Readonly<Record<string, Names | undefined>>;
  /** Parameters that only some addresses accept: `{ busted: 'all' }` is sent as `busted=all`. */
  other?: Readonly<Record<string, unknown>>;
}

export function includeText({ include }: Query): string {
  return typeof include === 'string' ? include : joinIncludes(include ?? []);
}

/** Writes a query as text. Nested keys get brackets, lists get commas, and dates are in ISO format. `undefined` is left out. */
export function queryString({ other, ...query }: Query): string {
  const parameters = Object.entries({
    ...other,
    ...query,
    include: includeText(query) || undefined,
    sort: wholeOrder(query),
  });

  return parameters
    .flatMap(([key, value]) => pairsOf(key, value))
    .map((pair) => pair.map(encodeURIComponent).join('='))
    .join('&');
}

/**
 * Also sorts by id. Otherwise, a database may return rows with equal values in another order on each
 * page, so that some are missing.
 */
function wholeOrder({ sort, page }: Query): Names | undefined {
  if (!sort || page?.offset === undefined) return sort;

  const keys = [sort].flat().join(',').split(',');
  return keys.some((key) => /^-?id$/.test(key)) ? sort : [...keys, 'id'];
}

function pairsOf(key: string, value: unknown): [string, string][] {
  if (value === undefined) return [];
  if (Array.isArray(value)) return [[key, value.map(textOf).join(',')]];
  if (typeof value !== 'object' || value === null || 'toJSON' in value) return [[key, textOf(value)]];

  return Object.entries(value).flatMap(([inner, innerValue]) => pairsOf(`${key}[${inner}]`, innerValue));
}

function textOf(value: unknown): string {
  const plain: unknown = typeof value === 'object' ? JSON.parse(JSON.stringify(value)) : value;
  return typeof plain === 'string' ? plain : plain === null ? '' : (JSON.stringify(plain) ?? '');
}
