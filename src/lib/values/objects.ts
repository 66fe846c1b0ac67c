/** Also true for lists and dates. */
export function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}

/** Whether a value is an object, and not a list. */
export function isJsonObject(value: unknown): value is Record<string, unknown> {
  return isObject(value) && !Array.isArray(value);
}

export function isEmptyObject(value: unknown): boolean {
  return isObject(value) && value.constructor === Object && Object.keys(value).length === 0;
}

/**
 * Reads a value from a table by a key from outside. The key can be missing, or be a name that every
 * object has, such as "constructor".
 */
export function lookUp<Value>(
  table: Readonly<Record<string, Value>>,
  key: string | number | null | undefined,
): Value | undefined {
  return key != null && Object.hasOwn(table, key) ? table[key] : undefined;
}
