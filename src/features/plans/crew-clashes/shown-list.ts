import { compareShallow, computed } from 'mobx';

/** Call this in an observer. If a new list has the same items as before, the observer does not draw again. */
export function shownList<T>(read: () => readonly T[]): readonly T[] {
  return computed(read, { equals: compareShallow }).get();
}
