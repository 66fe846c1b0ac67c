import type { CSSProperties } from 'react';

/** However long the list, its last row starts no later than this. */
const MAX_DELAY_MS = 400;

const ENTRIES = {
  card: { duration: 600, delay: 0, step: 400, from: -10 },
  item: { duration: 300, delay: 0, step: 50, from: 7 },
  insert: { duration: 300, delay: 10, step: 50, from: -7 },
  reveal: { duration: 150, delay: 200, step: 0, from: 5 },
};

export type EntryKind = keyof typeof ENTRIES;

/** The `style` that times an element with the class `enter`, by its place among its siblings. */
export function entryAnimation(kind: EntryKind, index = 0): CSSProperties {
  const { duration, delay, step, from } = ENTRIES[kind];

  return {
    '--enter-duration': `${duration}ms`,
    '--enter-delay': `${Math.min(delay + step * index, MAX_DELAY_MS)}ms`,
    '--enter-from': `${from}px`,
  } as CSSProperties;
}
