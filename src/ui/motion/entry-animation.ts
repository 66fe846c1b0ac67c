import type { CSSProperties } from 'react';

/** The last row appears no later than this, even in a long list. */
const MAX_DELAY_MS = 400;

const ENTRIES = {
  card: { duration: 600, delay: 0, step: 400, from: -10 },
  item: { duration: 300, delay: 0, step: 50, from: 7 },
  insert: { duration: 300, delay: 10, step: 50, from: -7 },
  reveal: { duration: 150, delay: 200, step: 0, from: 5 },
};

export type EntryKind = keyof typeof ENTRIES;

/** Returns the `style` for an element with the class `enter`. Later elements of a list appear a moment later. */
export function entryAnimation(kind: EntryKind, index = 0): CSSProperties {
  const { duration, delay, step, from } = ENTRIES[kind];

  return {
    '--enter-duration': `${duration}ms`,
    '--enter-delay': `${Math.min(delay + step * index, MAX_DELAY_MS)}ms`,
    '--enter-from': `${from}px`,
  } as CSSProperties;
}
