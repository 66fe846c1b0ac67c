import { isJsonObject } from '@lib/values/objects';

export type JsonObject = Record<string, unknown>;

/** Reads stored text. It may be damaged, so anything except a JSON object returns null. */
export function parseJsonObject(text: string | null | undefined): JsonObject | null {
  try {
    const value: unknown = JSON.parse(text ?? '');
    return isJsonObject(value) ? value : null;
  } catch {
    return null;
  }
}

export function valueAt(tree: unknown, keys: readonly string[]): unknown {
  return keys.reduce(
    (node, key) => (isJsonObject(node) && Object.hasOwn(node, key) ? node[key] : undefined),
    tree,
  );
}

/** Returns a copy of `tree` with `value` at the path `keys`. Creates missing objects on the way. */
export function withValueAt(tree: unknown, [key, ...rest]: readonly string[], value: unknown): unknown {
  if (key === undefined) return value;

  return { ...(isJsonObject(tree) ? tree : {}), [key]: withValueAt(valueAt(tree, [key]), rest, value) };
}
