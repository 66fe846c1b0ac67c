import { isPresent, type Maybe } from '../values/presence';
import { readKey, type Key } from './key';
import { sortBy } from './sort-by';
import { textFormOf } from './uniq';

export type Group<T> = [T, ...T[]];

/** Groups in first-seen order, under keys that are compared by identity and so may be records. */
export function groupToMap<T, Value>(
  list: Maybe<readonly T[]>,
  valueOf: (item: T) => Value,
): Map<Value, Group<T>> {
  const groups = new Map<Value, Group<T>>();

  for (const item of list ?? []) {
    const value = valueOf(item);
    const group = groups.get(value);
    if (group) group.push(item);
    else groups.set(value, [item]);
  }

  return groups;
}

/**
 * Groups under the key's text. Blank elements are skipped.
 * @public
 */
export function groupBy<T>(list: Maybe<readonly Maybe<T>[]>, key: Key<NoInfer<T>>): Record<string, Group<T>> {
  const items = list?.filter(isPresent) as T[] | undefined;
  return Object.fromEntries(groupToMap(items, (item) => String(readKey(item, key))));
}

/** One list for each value of `groupKey`, ordered by the `sortKey` of each list's first record. */
export function groupRecordsBy<T>(
  records: Maybe<readonly T[]>,
  { groupKey, sortKey }: { groupKey: Key<NoInfer<T>>; sortKey: Key<NoInfer<T>> },
): Group<T>[] {
  const groups = groupToMap(records, (record) => readKey(record, groupKey));
  return sortBy([...groups.values()], ([first]) => readKey(first, sortKey));
}

/**
 * How often each value occurs, with its first element. Whole numbers come first, rising; the rest as first seen.
 * @public
 */
export function countOccurrences<T>(
  list: Maybe<readonly T[]>,
  key: Key<NoInfer<T>> = (item) => item,
): { elem: T; count: number }[] {
  const groups = [...groupToMap(list, (item) => textFormOf(readKey(item, key)))];
  const rankOf = (value: unknown) =>
    typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : Infinity;

  return sortBy(groups, ([value]) => rankOf(value)).map(([, group]) => ({
    elem: group[0],
    count: group.length,
  }));
}
