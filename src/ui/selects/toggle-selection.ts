import { isSameOptionValue } from './option';

/**
 * Returns a new list without `value`. If `value` was not in the list, it is added at the end, and the oldest values beyond
 * `maxSelected` are dropped.
 */
export function toggleSelection<Value>(
  selected: readonly Value[] | null | undefined,
  value: Value,
  maxSelected = Infinity,
): Value[] {
  const others = (selected ?? []).filter((each) => !isSameOptionValue(each, value));
  const wasSelected = others.length < (selected?.length ?? 0);

  return wasSelected ? others : [...others, value].slice(-maxSelected);
}
