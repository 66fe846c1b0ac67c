import { formatKey } from '@lib/labels/key-labels';
import type { ReactNode } from 'react';

export interface Option<Value> {
  value: Value;
  label: string;
  /** A second line in grey, which a search also finds. */
  description?: string | null;
  /** Set this if the label is the name of a record, which must not be translated. */
  isName?: boolean;
  /** Options of one group are listed together under this heading. */
  group?: string | null;
  /** Stands before the label: an icon, an avatar, a colour. */
  leading?: ReactNode;
  isDisabled?: boolean;
}

/** The properties of `Item` that hold text. */
type TextKey<Item> = {
  [Key in keyof Item]-?: Item[Key] extends string | null | undefined ? Key : never;
}[keyof Item];

/** How to read a text from an item: the name of a property, or a function. */
export type TextOf<Item> = TextKey<Item> | ((item: Item) => string | null | undefined);

export function readText<Item>(item: Item, textOf: TextOf<Item>): string {
  const text: unknown = typeof textOf === 'function' ? textOf(item) : item[textOf];
  return typeof text === 'string' ? text : '';
}

/** Returns options whose values are ids, for a query parameter or a field such as `customerId`. Unsaved records are left out. */
export function idOptions<Item extends { id: string }>(
  items: readonly Item[],
  labelOf: TextOf<NoInfer<Item>>,
  /** Set this to false if the items are called by ordinary words, such as units. These are translated. */
  { isName = true } = {},
): Option<string>[] {
  return items.flatMap((item) =>
    item.id ? [{ value: item.id, label: readText(item, labelOf), isName }] : [],
  );
}

/** Returns options for keys of the server, such as statuses and kinds. */
export function keyOptions<Key extends string>(
  keys: readonly Key[],
  labelOf: (key: Key) => string = formatKey,
): Option<Key>[] {
  return keys.map((value) => ({ value, label: labelOf(value) }));
}

/** Returns whether two values are the same. An id may be a number in one place and a text in another. */
export function isSameOptionValue(one: unknown, other: unknown): boolean {
  if (typeof one === 'number' && typeof other === 'string') return String(one) === other;
  if (typeof one === 'string' && typeof other === 'number') return one === String(other);
  return one === other;
}
