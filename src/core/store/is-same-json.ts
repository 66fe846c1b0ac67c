import { isSameValue } from '@core/reactive/is-same-value';

/** Compares JSON by content, to any depth, and dates by instant; objects of other classes only by identity. */
export function isSameJson(a: unknown, b: unknown): boolean {
  return isSameValue(a, b, undefined, Infinity);
}
