import { type Group, groupToMap } from '@lib/lists/group-by';
import { readKey, type Key } from '@lib/lists/key';
import { sortBy } from '@lib/lists/sort-by';
import { textFormOf } from '@lib/lists/uniq';
import { isPresent, type Maybe } from '@lib/values/presence';

/** Groups a list by the text of each key. Blank elements are left out. */
export function groupBy<T>(list: Maybe<readonly Maybe<T>[]>, key: Key<NoInfer<T>>): Record<string, Group<T>> {
  const items = list?.filter(isPresent) as T[] | undefined;
  return Object.fromEntries(groupToMap(items, (item) => String(readKey(item, key))));
}

/**
 * Counts how often each value occurs, and returns it with its first element. Whole numbers come first in rising order. The others
 * keep the order in which they first occur.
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
