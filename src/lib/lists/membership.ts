import { isPresent, type Maybe } from '../values/presence';

export function without<T>(list: Maybe<readonly T[]>, value: T): T[] {
  return (list ?? []).filter((item) => item !== value);
}

/** Returns a copy with the value added, or removed if the list already has it. */
export function toggled<T>(list: Maybe<readonly T[]>, value: T): T[] {
  return list?.includes(value) ? without(list, value) : [...(list ?? []), value];
}

/** Whether two lists contain the same values, in any order. */
export function arraysEqual<T>(a: Maybe<readonly T[]>, b: Maybe<readonly T[]>): boolean {
  if (a === b) return true;
  if (!a || !b || a.length !== b.length) return false;

  return a.every((item) => b.includes(item)) && b.every((item) => a.includes(item));
}

/** Splits a text such as "1,2,3". Spaces stay. */
export function splitCommaList(text: Maybe<string>): string[] {
  return isPresent(text) ? text.split(',') : [];
}

export function commaListIncludes(text: Maybe<string>, value: string): boolean {
  return splitCommaList(text).includes(value);
}
