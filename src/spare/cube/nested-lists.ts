/** Lists within lists. The values are in the innermost ones. */
export type NestedList<T> = (T | NestedList<T>)[];

/**
 * Makes nested lists that are filled with a value. `createMultiDimensionalArray(0, 2, 3)` returns two lists of three zeros.
 * Without lengths, it returns the value itself.
 */
export function createMultiDimensionalArray<T>(value: T): T;
export function createMultiDimensionalArray<T>(value: T, ...lengths: number[]): NestedList<T>;
export function createMultiDimensionalArray<T>(value: T, ...lengths: number[]): T | NestedList<T> {
  const [length, ...rest] = lengths;
  if (length === undefined) return value;

  return Array.from({ length }, () => createMultiDimensionalArray(value, ...rest));
}

/** Returns the element at these indexes, the one of the outer list first. */
export function atIndexes<T>(list: NestedList<T>, ...indexes: number[]): T | NestedList<T> | undefined {
  return indexes.reduce<T | NestedList<T> | undefined>(
    (found, index) => (Array.isArray(found) ? found[index] : undefined),
    list,
  );
}

/** Stores a value at these indexes. Returns the innermost list, which now holds the value. */
export function setAtIndexes<T>(list: NestedList<T>, value: T, ...indexes: number[]): NestedList<T> {
  const innermost = atIndexes(list, ...indexes.slice(0, -1));
  const last = indexes.at(-1);
  if (!Array.isArray(innermost) || last === undefined) throw new Error('No list has these indexes');

  innermost[last] = value;
  return innermost;
}
