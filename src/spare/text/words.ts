import { compact, type Maybe } from '@lib/values/presence';

/** Returns the whole words with which all texts begin. Upper and lower case count as equal. The result may end with a space. */
export function commonWordPrefix(texts: readonly Maybe<string>[]): string {
  const [first = '', ...others] = compact(texts).toSorted();
  const isSharedAt = (index: number) =>
    others.every((other) => other.charAt(index).toLowerCase() === first.charAt(index).toLowerCase());

  let length = 0;
  while (length < first.length && isSharedAt(length)) length++;

  const prefix = first.slice(0, length);
  return prefix.endsWith(' ') ? prefix : prefix.split(' ').slice(0, -1).join(' ');
}

/** Replaces only the first underscore. To replace all of them, use `humanize`. */
export function underscoreToSpace(text: Maybe<string>): string {
  return (text ?? '').replace('_', ' ');
}

/** Removes only the first punctuation mark: "#12-4" gives "12-4". */
export function stripPunctuation(text: string): string {
  return text.replace(/[`~!@#$%^&*()\-_=+;:'",<>./?\\|]/, '');
}
