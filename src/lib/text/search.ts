import { readKey, type Key } from '../lists/key';
import type { Maybe } from '../values/presence';
import { wordsOf } from './words';

export type Text = Maybe<string>;

/** Phones type curved quotes. Few texts have any, and in a list of thousands, replacing takes much longer than looking for them. */
function plain(text: string): string {
  const lowerCase = text.toLowerCase();
  const hasCurvedQuotes = /[‘’“”]/.test(lowerCase);
  return hasCurvedQuotes ? lowerCase.replaceAll(/[‘’]/g, "'").replaceAll(/[“”]/g, '"') : lowerCase;
}

/** Whether a value contains a text. Capitals and the kind of quotes make no difference. */
export function containsText(value: unknown, text: string): boolean {
  const isText = typeof value === 'string' || typeof value === 'number';
  return isText && plain(String(value)).includes(plain(text));
}

/** Removes spaces and capitals, so that texts that differ only in these become equal. */
export function inOneWord(text: string): string {
  return text.toLowerCase().replaceAll(' ', '');
}

/**
 * Returns the elements that contain every word of the text. With `keys`, searches only these values. Otherwise,
 * searches all texts of an element.
 */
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
