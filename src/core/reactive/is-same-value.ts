const MAX_DEPTH = 4;

/**
 * Compares dates, lists and plain objects by their contents. Everything else, such as a record, must be the same object.
 * `areAlike` can accept further pairs as equal.
 */
export function isSameValue(
  a: unknown,
  b: unknown,
  areAlike?: (a: unknown, b: unknown) => boolean,
  depth = MAX_DEPTH,
): boolean {
  if (Object.is(a, b) || areAlike?.(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  if (a instanceof Date) return b instanceof Date && Object.is(a.getTime(), b.getTime());
  if (depth === 0) return false;

  const isSame = (left: unknown, right: unknown) => isSameValue(left, right, areAlike, depth - 1);

  if (Array.isArray(a)) {
    return Array.isArray(b) && a.length === b.length && a.every((item, index) => isSame(item, b[index]));
  }
  if (!isPlainObject(a) || !isPlainObject(b)) return false;

  const keys = Object.keys(a);

  return keys.length === Object.keys(b).length && keys.every((key) => key in b && isSame(a[key], b[key]));
}

/** Copies a value, so that `isSameValue` can compare it later. The value itself may be a list that changes in place. */
export function snapshotOf(value: unknown, depth = MAX_DEPTH): unknown {
  if (depth === 0) return value;
  if (Array.isArray(value)) return value.map((item) => snapshotOf(item, depth - 1));
  if (!isPlainObject(value)) return value;

  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, snapshotOf(item, depth - 1)]));
}

export function isPlainObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
}
