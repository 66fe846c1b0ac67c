import { chunk } from '@lib/lists/chunk';
import { MAX_IDS_IN_ADDRESS, type Query } from '../server/query';

/** A filter's list, written as a list or as text with commas. */
function listIn(value: unknown): readonly string[] {
  if (typeof value === 'string') return value.split(',');
  return Array.isArray(value) ? value.map(String) : [];
}

function longListOf({ filter = {} }: Query, isWanted: (key: string) => boolean) {
  return Object.entries(filter)
    .map(([key, value]) => ({ key, ids: listIn(value) }))
    .find(({ key, ids }) => ids.length > MAX_IDS_IN_ADDRESS && isWanted(key));
}

/** The query in as many parts as it takes for an address to hold the ids that its filter asks for. */
export function dividedByIds<Q extends Query>(query: Q): Q[] {
  // What one part leaves out, the others would bring.
  const long = longListOf(query, (key) => !/^not[-_]/.test(key));
  if (!long) return [query];

  return chunk(long.ids, MAX_IDS_IN_ADDRESS).flatMap((ids) =>
    dividedByIds({ ...query, filter: { ...query.filter, [long.key]: ids.join(',') } }),
  );
}

/** The query with as many ids to leave out as an address holds, and the others, whose records come along. */
export function withShortNotId<Q extends Query>(query: Q): { query: Q; excess: ReadonlySet<string> } {
  const long = longListOf(query, (key) => /^not[-_]id$/.test(key));
  if (!long) return { query, excess: new Set() };

  const ids = long.ids.slice(0, MAX_IDS_IN_ADDRESS).join(',');
  return {
    query: { ...query, filter: { ...query.filter, [long.key]: ids } },
    excess: new Set(long.ids.slice(MAX_IDS_IN_ADDRESS)),
  };
}
