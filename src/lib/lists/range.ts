/** Returns the whole numbers from `first` to `last`, including both. Empty if `last` is smaller. */
export function range(first: number, last: number): number[] {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}
