import { chunk } from '@lib/lists/chunk';
import { sortByDescending } from '@lib/lists/sort-by';
import { type Query, queryString } from '../server/query';

/** Servers refuse an address of more than about 8,000 characters. The rest is for the host and the path. */
const LONGEST_QUERY = 7500;

/** The share of it for ids to leave out. */
const LONGEST_EXCEPTION = 3000;

/** A list needs more ids than these to make an address long. */
const SHORT_LIST = 20;

const COMMA = encodeURIComponent(',');

/** A filter's list, written as a list or as text with commas. */
export function listIn(value: unknown): readonly string[] {
  if (typeof value === 'string') return value.split(',');
  return Array.isArray(value) ? value.map(String) : [];
}

interface FilterList {
  key: string;
  ids: readonly string[];
  write: (ids: readonly string[]) => string;
}

function filterList(key: string, value: unknown): FilterList {
  // The ids of one type: "TimeCard|1+2".
  const [, type, ids] = /^(\w+\|)([^,|]+)$/.exec(String(value)) ?? [];

  return type && ids
    ? { key, ids: ids.split('+'), write: (some) => type + some.join('+') }
    : { key, ids: listIn(value), write: (some) => some.join(',') };
}

function filterLists({ filter = {} }: Query): FilterList[] {
  return Object.entries(filter).map(([key, value]) => filterList(key, value));
}

/** The ids of the records themselves, where the filter names them. */
export function idsAskedFor(query: Query): readonly string[] {
  return filterLists(query).find(({ key }) => key === 'id')?.ids ?? [];
}

/** The query in as many parts as it takes for an address to hold the ids that its filter asks for. */
export function dividedByIds<Q extends Query>(query: Q): Q[] {
  if (queryString(query).length <= LONGEST_QUERY) return [query];

  // What one part leaves out, the others would bring.
  const lists = filterLists(query).filter(({ key, ids }) => ids.length > SHORT_LIST && !/^not[-_]/.test(key));
  const [longest] = sortByDescending(lists, ({ ids }) => ids.length);
  if (!longest) return [query];

  const { key, ids, write } = longest;
  return chunk(ids, Math.ceil(ids.length / 2)).flatMap((half) =>
    dividedByIds({ ...query, filter: { ...query.filter, [key]: write(half) } }),
  );
}

/** The query with as many ids to leave out as an address holds, and the others, whose records come along. */
export function withShortNotId<Q extends Query>(query: Q): { query: Q; excess: ReadonlySet<string> } {
  const { key = '', ids = [] } = filterLists(query).find((list) => /^not[-_]id$/.test(list.key)) ?? {};

  let length = 0;
  const excessStart = ids.findIndex((id) => (length += id.length + COMMA.length) > LONGEST_EXCEPTION);
  if (excessStart < 0) return { query, excess: new Set() };

  return {
    query: { ...query, filter: { ...query.filter, [key]: ids.slice(0, excessStart).join(',') } },
    excess: new Set(ids.slice(excessStart)),
  };
}
