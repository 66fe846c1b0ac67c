import { computed } from 'mobx';

/**
 * Reads shared state in an observer so that it is drawn again only when the result changes.
 * With `derived(() => list.selectedId === id)`, a new selection draws two rows, not all of them.
 */
export function derived<T>(read: () => T): T {
  return computed(read).get();
}
