// How two people change one list or object at the same time, where each of its parts stands for itself.
import { isSameJson } from './is-same-json';

/** Plays what the user made of `began` over what the server has by now. */
export type Merge = (began: unknown, edited: unknown, present: unknown) => unknown;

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
  return (...values) => {
    const [began, edited, present] = values.map((value) => partsOf(value ?? [])) as [Parts, Parts, Parts];
    const merged: Parts = new Map();

    for (const [key, part] of edited) {
      if (!began.has(key) || !isSameJson(part, began.get(key))) merged.set(key, part);
      else if (present.has(key)) merged.set(key, present.get(key));
    }
    for (const [key, part] of present) if (!edited.has(key) && !began.has(key)) merged.set(key, part);

    // A value that was cleared stays null.
    return merged.size > 0 || values[1] ? join(merged) : values[1];
  };
}
