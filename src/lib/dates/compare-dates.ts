import { readKey, type Key } from '../lists/key';
import { sortBy, sortByDescending } from '../lists/sort-by';
import { isPresent, type Maybe } from '../values/presence';
import { toDate, toMillis, type Instant } from './instant';

type DateKey<T> = Key<T, Maybe<Instant>>;

/** False when either is missing. */
export function isBefore(a: Maybe<Instant>, b: Maybe<Instant>): boolean {
  return isPresent(a) && isPresent(b) && toMillis(a) < toMillis(b);
}

/** False when either is missing. Two `Date`s are never `===`, so compare them with this. */
export function isSameInstant(a: Maybe<Instant>, b: Maybe<Instant>): boolean {
  return isPresent(a) && isPresent(b) && toMillis(a) === toMillis(b);
}

export function compareDates(a: Maybe<Instant>, b: Maybe<Instant>): -1 | 1 {
  return isBefore(a, b) ? -1 : 1;
}

/** Returns a sorted copy. Unlike `sortBy`, this compares time stamps as instants, so their offsets may differ. */
export function sortByDate<T>(
  list: Maybe<readonly T[]>,
  key: DateKey<T>,
  order: 'asc' | 'desc' = 'asc',
): T[] {
  const sort = order === 'asc' ? sortBy : sortByDescending;

  return sort(list, (item) => {
    const instant = readKey(item, key);
    return isPresent(instant) ? toMillis(instant) : null;
  });
}

/** The earliest or latest element that has a date; of several with the same date, the last. */
export function pickByDate<T>(
  list: readonly T[],
  key: DateKey<T>,
  end: 'earliest' | 'latest',
): T | undefined {
  const dated = list.filter((item) => isPresent(readKey(item, key)));
  return sortByDate(dated, key, end === 'earliest' ? 'desc' : 'asc').at(-1);
}

export function earliest(instants: readonly Maybe<Instant>[]): Date | undefined {
  return sortBy(instants.filter(isPresent).map(toDate), Number).at(0);
}

export function latest(instants: readonly Maybe<Instant>[]): Date | undefined {
  return sortBy(instants.filter(isPresent).map(toDate), Number).at(-1);
}
