import { compact, type Maybe } from '../values/presence';

export function wordsOf(text: Maybe<string>): string[] {
  return compact(text?.split(/\s+/));
}

export function firstWord(text: Maybe<string>): string | undefined {
  return wordsOf(text)[0];
}

/**
 * The whole words with which all the texts begin, whatever their letter case. May end with a space.
 * @public
 */
export function commonWordPrefix(texts: readonly Maybe<string>[]): string {
  const [first = '', ...others] = compact(texts).toSorted();
  const isSharedAt = (index: number) =>
    others.every((other) => other.charAt(index).toLowerCase() === first.charAt(index).toLowerCase());

  let length = 0;
  while (length < first.length && isSharedAt(length)) length++;

  const prefix = first.slice(0, length);
  return prefix.endsWith(' ') ? prefix : prefix.split(' ').slice(0, -1).join(' ');
}

/**
 * Only the first underscore: "in_progress" gives "in progress". `humanize` takes them all.
 * @public
 */
export function underscoreToSpace(text: Maybe<string>): string {
  return (text ?? '').replace('_', ' ');
}

/**
 * Only the first mark: "#12-4" gives "12-4".
 * @public
 */
export function stripPunctuation(text: string): string {
  return text.replace(/[`~!@#$%^&*()\-_=+;:'",<>./?\\|]/, '');
}
