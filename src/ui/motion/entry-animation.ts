import type { CSSProperties } from 'react';

/** Rows below the first screenful wait no longer than this. Otherwise a user who scrolls down at once would find them blank. */
const MAX_ROW_DELAY_MS = 1000;

const ENTRIES = {
  card: { duration: 600, delay: 0, step: 400, maxDelay: Infinity, from: -10 },
  item: { duration: 300, delay: 0, step: 50, maxDelay: MAX_ROW_DELAY_MS, from: 7 },
  insert: { duration: 300, delay: 10, step: 50, maxDelay: MAX_ROW_DELAY_MS, from: -7 },
  reveal: { duration: 150, delay: 200, step: 0, maxDelay: 0, from: 5 },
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
  const { step, maxDelay, ...usual } = ENTRIES[kind];
  const { delay = usual.delay, duration = usual.duration, from = usual.from } = own;

  return {
    '--enter-duration': `${duration}ms`,
    '--enter-delay': `${delay + Math.min(step * index, maxDelay)}ms`,
    '--enter-from': `${from}px`,
  } as CSSProperties;
}
