import { readKey, type Key } from '../lists/key';
import type { Maybe } from '../values/presence';
import { wordsOf } from './words';

export type Text = Maybe<string>;

/** Phones type curved quotes. */
const plain = (text: string) => text.toLowerCase().replaceAll(/[‘’]/g, "'").replaceAll(/[“”]/g, '"');

/** Whether a value contains a text. Letter case and the kind of quotes make no difference. */
export function containsText(value: unknown, text: string): boolean {
  const isText = typeof value === 'string' || typeof value === 'number';
  return isText && plain(String(value)).includes(plain(text));
}

/** For texts that are equal but for their blanks and capitals. */
export function inOneWord(text: string): string {
  return text.toLowerCase().replaceAll(' ', '');
}

/** Elements that hold every word of the text under some key; without keys, in any of their own texts. */
export function fuzzySearch<T>(list: readonly T[], text: Text, keys: readonly Key<NoInfer<T>>[] = []): T[] {
  const words = wordsOf(text);

  return list.filter((item) => {
    const values = keys.length > 0 ? keys.map((key) => readKey(item, key)) : ownTextsOf(item);
    return words.every((word) => values.some((value) => containsText(value, word)));
  });
}

function ownTextsOf(item: unknown): unknown[] {
  return Object.values(item ?? {}).filter((value) => typeof value === 'string');
}
