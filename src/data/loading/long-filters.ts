import { chunk } from '@lib/lists/chunk';
import { sortByDescending } from '@lib/lists/sort-by';
import { type Query, queryString } from '../server/query';

/** Servers refuse an address of more than about 8,000 characters. The host and the path take the rest. */
const MAX_QUERY_LENGTH = 7500;

/** How much of the query a "not-id" filter may take. */
const MAX_NOT_ID_LENGTH = 3000;

/** Splitting a shorter list would hardly shorten the address. */
const MIN_IDS_TO_SPLIT = 20;

const COMMA = encodeURIComponent(',');

/** The values of a filter, which a caller may write as a list or as "5,6". */
export function listedValues(value: unknown): readonly string[] {
  if (typeof value === 'string') return value.split(',');
  return Array.isArray(value) ? value.map(String) : [];
}

interface FilterList {
  key: string;
  ids: readonly string[];
  write: (ids: readonly string[]) => string;
}

function filterList(key: string, value: unknown): FilterList {
  // Ids of one type share its name: "TimeCard|1+2".
  const [, type, ids] = /^(\w+\|)([^,|]+)$/.exec(String(value)) ?? [];

  return type && ids
    ? { key, ids: ids.split('+'), write: (some) => type + some.join('+') }
    : { key, ids: listedValues(value), write: (some) => some.join(',') };
}

function filterLists({ filter = {} }: Query): FilterList[] {
  return Object.entries(filter).map(([key, value]) => filterList(key, value));
}

export function requestedIds(query: Query): readonly string[] {
  return filterLists(query).find(({ key }) => key === 'id')?.ids ?? [];
}

/**
 * Splits the longest list of ids in a filter, until each part of the query fits in an address. `fieldsLength` is the length of the
 * lists of fields that the request gets later.
 */
export function dividedByIds<Q extends Query>(query: Q, fieldsLength = 0): Q[] {
  if (queryString(query).length + fieldsLength <= MAX_QUERY_LENGTH) return [query];

  // A "not" filter cannot be split: each part would return the records that the other parts exclude.
  const lists = filterLists(query).filter(
    ({ key, ids }) => ids.length > MIN_IDS_TO_SPLIT && !/^not[-_]/.test(key),
  );
  const [longest] = sortByDescending(lists, ({ ids }) => ids.length);
  if (!longest) return [query];

  const { key, ids, write } = longest;
  return chunk(ids, Math.ceil(ids.length / 2)).flatMap((half) =>
    dividedByIds({ ...query, filter: { ...query.filter, [key]: write(half) } }, fieldsLength),
  );
}

/** Cuts a "not-id" filter that is too long. The server then also returns the records of `excess`: drop them. */
export function withShortNotId<Q extends Query>(
  query: Q,
  fieldsLength = 0,
): { query: Q; excess: ReadonlySet<string> } {
  const { key = '', ids = [] } = filterLists(query).find((list) => /^not[-_]id$/.test(list.key)) ?? {};
  if (ids.length === 0) return { query, excess: new Set() };

  // Another list of ids can be split, so it gets half of the room. All other filters get the room that they need.
  const share = Math.min(MAX_NOT_ID_LENGTH, (MAX_QUERY_LENGTH - fieldsLength) / 2);
  const others = { ...query, filter: { ...query.filter, [key]: '' } };
  const [part = others] = dividedByIds(others, fieldsLength + share);
  const maxLength = Math.min(share, MAX_QUERY_LENGTH - fieldsLength - queryString(part).length);

  let length = 0;
  const excessStart = ids.findIndex((id) => (length += id.length + COMMA.length) > maxLength);
  if (excessStart < 0) return { query, excess: new Set() };

  return {
    query: { ...query, filter: { ...query.filter, [key]: ids.slice(0, excessStart).join(',') } },
    excess: new Set(ids.slice(excessStart)),
  };
}
