// Merges the changes of two people to one list or object. Each item or key is merged by itself.
import { isSameJson } from './is-same-json';

/**
 * Applies the user's change from `began` to `edited` to the value that the server has now. Adds each part that
 * both have changed to `clashes`.
 */
export type Merge = (began: unknown, edited: unknown, present: unknown, clashes?: Set<string>) => unknown;

type Parts = Map<string, unknown>;

/** Merges lists of plain values. */
export const eachItem = mergeItems(String);

/** Merges lists of objects. `key` identifies an object. */
export function eachItemBy(key: string): Merge {
  return mergeItems((item) => String((item as Record<string, unknown>)[key]));
}

/** Merges objects that serve as tables: each key is merged by itself. */
export const eachKey = mergeParts(
  (object) => new Map(Object.entries(object)),
  (parts) => Object.fromEntries(parts),
);

function mergeItems(keyOf: (item: unknown) => string): Merge {
  return mergeParts(
    (list) => {
      // Items with the same key are kept together, so that none is lost.
      const items = new Map<string, unknown[]>();
      for (const item of Object.values(list))
        items.set(keyOf(item), [...(items.get(keyOf(item)) ?? []), item]);
      return items;
    },
    (parts) => [...parts.values()].flat(),
  );
}

/** Takes the user's value for each part that they have changed, and the server's for all others. */
function mergeParts(partsOf: (value: object) => Parts, join: (parts: Parts) => unknown): Merge {
  return (before, after, now, clashes) => {
    const read = (value: unknown) => partsOf(value ?? []);
    const [began, edited, present] = [read(before), read(after), read(now)];
    const merged: Parts = new Map();

    for (const key of new Set([...edited.keys(), ...present.keys()])) {
      const [first, mine, theirs] = [began, edited, present].map((parts) => parts.get(key));
      const winner = isSameJson(first, mine) ? present : edited;
      if (winner.has(key)) merged.set(key, winner.get(key));
      if (winner === edited && !isSameJson(first, theirs) && !isSameJson(mine, theirs)) clashes?.add(key);
    }

    // If the user has cleared the value, it stays null.
    return merged.size > 0 || after ? join(merged) : after;
  };
}
