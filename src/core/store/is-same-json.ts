import { isSameValue } from '@core/reactive/is-same-value';

/** Compares JSON by content and dates by time. Objects of other classes must be the same object. */
export function isSameJson(a: unknown, b: unknown): boolean {
  return isSameValue(a, b, undefined, Infinity);
}
