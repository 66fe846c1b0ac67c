import type { Maybe } from '../values/presence';
import { readKey, type Key } from './key';
import { sortBy } from './sort-by';

export type Group<T> = [T, ...T[]];

/** Groups a list by a value. The groups are in the order in which their values first appear. The value can be a record. */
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

/** Returns a list for each value of `groupKey`. The lists are ordered by the `sortKey` of their first records. */
export function groupRecordsBy<T>(
  records: Maybe<readonly T[]>,
  { groupKey, sortKey }: { groupKey: Key<NoInfer<T>>; sortKey: Key<NoInfer<T>> },
): Group<T>[] {
  const groups = groupToMap(records, (record) => readKey(record, groupKey));
  return sortBy([...groups.values()], ([first]) => readKey(first, sortKey));
}
