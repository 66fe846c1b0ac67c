import { readKey, type Key } from '@lib/lists/key';
import { type Text, containsText, fuzzySearch } from '@lib/text/search';
import { isPresent } from '@lib/values/presence';

/** Returns the elements whose value contains the whole text. A blank text finds none. */
export function searchByAttribute<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return isPresent(text) ? list.filter((item) => containsText(readKey(item, key), text)) : [];
}

/** Returns the elements whose value contains every word of the text. A blank text finds all. */
export function searchWithSpaces<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return fuzzySearch(list, text, [key]);
}
