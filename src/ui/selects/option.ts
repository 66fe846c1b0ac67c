import { formatKey } from '@lib/labels/key-labels';
import type { ReactNode } from 'react';

export interface Option<Value> {
  value: Value;
  label: string;
  /** A quieter second line, which a search also reads. */
  description?: string | null;
  /** The label is a record's name, so it is not translated. */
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

/** Options whose values are ids, for a query parameter or an `xId` field. Unsaved records are left out. */
export function idOptions<Item extends { id: string }>(
  items: readonly Item[],
  labelOf: TextOf<NoInfer<Item>>,
  /** Units and kinds are called by words, which are translated. */
  { isName = true } = {},
): Option<string>[] {
  return items.flatMap((item) =>
    item.id ? [{ value: item.id, label: readText(item, labelOf), isName }] : [],
  );
}

/** Options for the server's keys, such as statuses and kinds. */
export function keyOptions<Key extends string>(
  keys: readonly Key[],
  labelOf: (key: Key) => string = formatKey,
): Option<Key>[] {
  return keys.map((value) => ({ value, label: labelOf(value) }));
}

/** An id may be a number in one place and text in another. */
export function isSameOptionValue(one: unknown, other: unknown): boolean {
  if (typeof one === 'number' && typeof other === 'string') return String(one) === other;
  if (typeof one === 'string' && typeof other === 'number') return one === String(other);
  return one === other;
}
