import type { Maybe } from '../values/presence';
import { readKey, type Key } from './key';

/** Returns the value by which `uniq` compares. This is the value's text, or the object itself if it has no text. */
export function textFormOf(value: unknown): unknown {
  if (typeof value === 'object' && value !== null && !('toString' in value)) return value;

  const text = String(value);
  return typeof value === 'object' && text.includes('[object ') ? value : text;
}

/** The distinct values in first-seen order. 1 and "1" are the same, and so are two times of the same second. */
export function uniq<T>(list: Maybe<readonly T[]>): T[] {
  return uniqBy(list, textFormOf);
}

/** The first element of each key value. Key values are compared by identity. */
export function uniqBy<T>(list: Maybe<readonly T[]>, key: Key<NoInfer<T>>): T[] {
  const seen = new Set<unknown>();

  return (list ?? []).filter((item) => {
    const value = readKey(item, key);
    return !seen.has(value) && seen.add(value);
  });
}
