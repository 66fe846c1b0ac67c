import { computed } from 'mobx';

/**
 * Reads shared state in an observer, which then redraws only when the result changes. Example: with `derived(() =>
 * list.selectedId === id)`, a new selection redraws two rows instead of all of them.
 */
export function derived<T>(read: () => T): T {
  return computed(read).get();
}
