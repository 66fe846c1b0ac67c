export type Maybe<T> = T | null | undefined;

/** The text that views show for a missing value. */
export const MISSING = '-';

/** Whether a value is missing: null, undefined, an empty text or list, or only spaces. Zero and false are not blank. */
export function isBlank(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() === '';
  if (Array.isArray(value)) return value.length === 0;
  return value == null;
}

export function isPresent<T>(value: T): value is NonNullable<T> {
  return !isBlank(value);
}

/** Returns the value, or undefined if it is blank: `presence(name) ?? 'Unnamed'`. */
export function presence<T>(value: T): NonNullable<T> | undefined {
  return isPresent(value) ? value : undefined;
}

/** Removes null, undefined, empty texts, false and 0. To keep zeros, use `filter(isPresent)`. */
export function compact<T>(list: Maybe<readonly (Maybe<T> | false)[]>): T[] {
  return (list ?? []).filter((entry): entry is T => Boolean(entry));
}
