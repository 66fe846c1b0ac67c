import { readKey, type Key } from '../lists/key';
import { isPresent, type Maybe } from '../values/presence';
import { wordsOf } from './words';

type Text = Maybe<string>;

/** Whatever the letter case. */
export function containsText(value: unknown, text: string): boolean {
  const isText = typeof value === 'string' || typeof value === 'number';
  return isText && String(value).toLowerCase().includes(text.toLowerCase());
}

/**
 * Elements whose value contains the whole text. A blank text finds nothing.
 * @public
 */
export function searchByAttribute<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return isPresent(text) ? list.filter((item) => containsText(readKey(item, key), text)) : [];
}

/**
 * Elements whose value contains every word of the text. A blank text keeps everything.
 * @public
 */
export function searchWithSpaces<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return fuzzySearch(list, text, [key]);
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
