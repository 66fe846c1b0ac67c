import type { Maybe } from '../values/presence';
import { readKey, type Key } from './key';

/** Returns the value by which `uniq` compares. This is the value's text, or the object itself if it has no text. */
export function textFormOf(value: unknown): unknown {
  if (typeof value === 'object' && value !== null && !('toString' in value)) return value;

  const text = String(value);
  return typeof value === 'object' && text.includes('[object ') ? value : text;
}

/**
 * Returns each value once, in the order of first appearance. 1 and "1" count as the same, and so do two dates within one second.
 */
export function uniq<T>(list: Maybe<readonly T[]>): T[] {
  return uniqBy(list, textFormOf);
}

/** Returns the first element for each value of the key. */
export function uniqBy<T>(list: Maybe<readonly T[]>, key: Key<NoInfer<T>>): T[] {
  const seen = new Set<unknown>();

  return (list ?? []).filter((item) => {
    const value = readKey(item, key);
    return !seen.has(value) && seen.add(value);
  });
}
