import { isSameOptionValue } from './option';

/** A new list without `value` if it was there, else with it at the end. */
export function toggleSelection<Value>(selected: readonly Value[] | null | undefined, value: Value): Value[] {
  const others = (selected ?? []).filter((each) => !isSameOptionValue(each, value));
  const wasSelected = others.length < (selected?.length ?? 0);

  return wasSelected ? others : [...others, value];
}
