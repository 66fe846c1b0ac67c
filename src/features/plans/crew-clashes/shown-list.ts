import { compareShallow, computed } from 'mobx';

/** For an observer: a list that comes out the same draws nothing again. */
export function shownList<T>(read: () => readonly T[]): readonly T[] {
  return computed(read, { equals: compareShallow }).get();
}
