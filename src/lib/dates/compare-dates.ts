import { readKey, type Key } from '../lists/key';
import { sortBy, sortByDescending } from '../lists/sort-by';
import { isPresent, type Maybe } from '../values/presence';
import { toDate, toMillis, type Instant } from './instant';

type DateKey<T> = Key<T, Maybe<Instant>>;

/** False if either date is missing. */
export function isBefore(a: Maybe<Instant>, b: Maybe<Instant>): boolean {
  return isPresent(a) && isPresent(b) && toMillis(a) < toMillis(b);
}

/**
 * Compares two points in time. `===` does not work for that, because two `Date`s are never the same
 * object. False if either is missing.
 */
export function isSameInstant(a: Maybe<Instant>, b: Maybe<Instant>): boolean {
  return isPresent(a) && isPresent(b) && toMillis(a) === toMillis(b);
}

export function compareDates(a: Maybe<Instant>, b: Maybe<Instant>): -1 | 1 {
  return isBefore(a, b) ? -1 : 1;
}

/** Returns a sorted copy. Unlike `sortBy`, this compares time stamps as points in time, so they can have different offsets. */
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

/** Returns the element with the earliest or the latest date. If several have the same date, returns the last of them. */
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
