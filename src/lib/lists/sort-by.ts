import type { Maybe } from '../values/presence';
import { readKey, type Key } from './key';

// Ignores the letter case, and puts "Truck 2" before "Truck 10".
const collator = new Intl.Collator('en-US', { numeric: true });

/** Orders texts, numbers, dates and flags ascending, with missing values first. */
export function compareValues(a: unknown, b: unknown): number {
  if (a == null || b == null) return Number(b == null) - Number(a == null);
  if (typeof a === 'string' && typeof b === 'string') return collator.compare(a, b);
  return Number(a) - Number(b) || 0;
}

/** A stable, ascending copy: by the first key, ties by the next. */
export function sortBy<T>(list: Maybe<readonly T[]>, ...keys: Key<NoInfer<T>>[]): T[] {
  return sortInDirection(list ?? [], keys, 1);
}

export function sortByDescending<T>(list: Maybe<readonly T[]>, ...keys: Key<NoInfer<T>>[]): T[] {
  return sortInDirection(list ?? [], keys, -1);
}

/** An ascending copy by character code: capitals come before small letters. */
export function sortByCharacterCode<T>(list: Maybe<readonly T[]>, key: Key<NoInfer<T>, Maybe<string>>): T[] {
  const textOf = (item: T) => readKey(item, key) ?? '';

  return (list ?? []).toSorted((a, b) => Number(textOf(a) > textOf(b)) - Number(textOf(a) < textOf(b)));
}

function sortInDirection<T>(list: readonly T[], keys: Key<T>[], direction: 1 | -1): T[] {
  // Keys are often derived getters, so each is read once and not once for every comparison.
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
