import type { Maybe } from '../values/presence';
import { readKey, type Key } from './key';

// Ignores capitals, and sorts "Truck 2" before "Truck 10".
const collator = new Intl.Collator('en-US', { numeric: true });

/** Compares texts, numbers, dates and flags, the smallest first. Missing values come before all others. */
export function compareValues(a: unknown, b: unknown): number {
  if (a == null || b == null) return Number(b == null) - Number(a == null);
  if (typeof a === 'string' && typeof b === 'string') return collator.compare(a, b);
  return Number(a) - Number(b) || 0;
}

/** Returns a sorted copy. The second key decides if the first is equal, and so on. */
export function sortBy<T>(list: Maybe<readonly T[]>, ...keys: Key<NoInfer<T>>[]): T[] {
  return sortInDirection(list ?? [], keys, 1);
}

export function sortByDescending<T>(list: Maybe<readonly T[]>, ...keys: Key<NoInfer<T>>[]): T[] {
  return sortInDirection(list ?? [], keys, -1);
}

/** Returns a copy sorted by character code: all capitals come before small letters. */
export function sortByCharacterCode<T>(list: Maybe<readonly T[]>, key: Key<NoInfer<T>, Maybe<string>>): T[] {
  const textOf = (item: T) => readKey(item, key) ?? '';

  return (list ?? []).toSorted((a, b) => Number(textOf(a) > textOf(b)) - Number(textOf(a) < textOf(b)));
}

function sortInDirection<T>(list: readonly T[], keys: Key<T>[], direction: 1 | -1): T[] {
  // Read each key only once, because many keys are getters that calculate their value.
  const rows = list.map((item) => ({ item, values: keys.map((key) => readKey(item, key)) }));

  rows.sort((a, b) => {
    for (let index = 0; index < keys.length; index++) {
      const order = compareValues(a.values[index], b.values[index]);
      if (order !== 0) return order * direction;
    }
    return 0;
  });

  return rows.map((row) => row.item);
}
