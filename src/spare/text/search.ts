import { readKey, type Key } from '@lib/lists/key';
import { type Text, containsText, fuzzySearch } from '@lib/text/search';
import { isPresent } from '@lib/values/presence';

/** Elements whose value contains the whole text. A blank text finds nothing. */
export function searchByAttribute<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return isPresent(text) ? list.filter((item) => containsText(readKey(item, key), text)) : [];
}

/** Elements whose value contains every word of the text. A blank text keeps everything. */
export function searchWithSpaces<T>(list: readonly T[], text: Text, key: Key<NoInfer<T>>): T[] {
  return fuzzySearch(list, text, [key]);
}
