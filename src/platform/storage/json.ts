import { isJsonObject } from '@lib/values/objects';

export type JsonObject = Record<string, unknown>;

/** Stored text is never trusted: anything but a JSON object reads as nothing. */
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

/** A copy of `tree` with `value` at `keys`. Missing objects on the way are made. */
export function withValueAt(tree: unknown, [key, ...rest]: readonly string[], value: unknown): unknown {
  if (key === undefined) return value;

  return { ...(isJsonObject(tree) ? tree : {}), [key]: withValueAt(valueAt(tree, [key]), rest, value) };
}
