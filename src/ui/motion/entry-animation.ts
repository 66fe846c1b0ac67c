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

interface OwnTiming {
  /** In milliseconds, like `duration`. */
  delay?: number;
  duration?: number;
  /** How many pixels the element moves down. With 0, it only fades in. */
  from?: number;
}

/** Returns the `style` for an element with the class `enter`. Later elements of a list appear a moment later. */
export function entryAnimation(kind: EntryKind, index = 0, own: OwnTiming = {}): CSSProperties {
  const { step, ...usual } = ENTRIES[kind];
  const { delay = usual.delay, duration = usual.duration, from = usual.from } = own;

  return {
    '--enter-duration': `${duration}ms`,
    '--enter-delay': `${delay + Math.min(step * index, MAX_DELAY_MS)}ms`,
    '--enter-from': `${from}px`,
  } as CSSProperties;
}
