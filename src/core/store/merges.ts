// How two people change one list or object at the same time, where each of its parts stands for itself.
import { isSameJson } from './is-same-json';

/** Plays what the user made of `began` over what the server has by now. Tells `clashes` of each part that both have changed. */
export type Merge = (began: unknown, edited: unknown, present: unknown, clashes?: Set<string>) => unknown;

type Parts = Map<string, unknown>;

/** For a list of plain values. */
export const eachItem = mergeItems(String);

/** For a list of objects that `key` tells apart. */
export function eachItemBy(key: string): Merge {
  return mergeItems((item) => String((item as Record<string, unknown>)[key]));
}

/** For an object that serves as a table. */
export const eachKey = mergeParts(
  (object) => new Map(Object.entries(object)),
  (parts) => Object.fromEntries(parts),
);

function mergeItems(keyOf: (item: unknown) => string): Merge {
  return mergeParts(
    (list) => {
      // Items of one key are one part, so that none of them is lost.
      const items = new Map<string, unknown[]>();
      for (const item of Object.values(list))
        items.set(keyOf(item), [...(items.get(keyOf(item)) ?? []), item]);
      return items;
    },
    (parts) => [...parts.values()].flat(),
  );
}

/** A part that the user has changed is theirs, and any other is as the server has it. */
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

    // A value that was cleared stays null.
    return merged.size > 0 || after ? join(merged) : after;
  };
}
