import { computed } from 'mobx';

/** Reads in an observer so that it is drawn again only when the answer changes, not whenever the sources do. */
export function derived<T>(read: () => T): T {
  return computed(read).get();
}
