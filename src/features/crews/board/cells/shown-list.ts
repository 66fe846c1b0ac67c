import { computed } from 'mobx';

/** The same items in the same order. */
export function isSameList<T>(a: readonly T[], b: readonly T[]): boolean {
  return a.length === b.length && a.every((item, index) => item === b[index]);
}

/** For an observer: a list that comes out the same draws nothing again. */
export function shownList<T>(read: () => readonly T[]): readonly T[] {
  return computed(read, { equals: isSameList }).get();
}
