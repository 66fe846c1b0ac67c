import { readKey, type Key } from '@lib/lists/key';
import { sortByCharacterCode } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

/** Returns a copy that is sorted by letters only: "12 Oak" sorts as "Oak". To sort names, use `sortBy`. */
export function sortByLetters<T>(list: Maybe<readonly T[]>, key: Key<NoInfer<T>, Maybe<string>>): T[] {
  return sortByCharacterCode(list, (item) => {
    const text = readKey(item, key) ?? '';
    return text.replace(/[^A-Za-z]/g, '') || text;
  });
}
