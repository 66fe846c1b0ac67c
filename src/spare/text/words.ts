import { compact, type Maybe } from '@lib/values/presence';

/** The whole words with which all the texts begin, whatever their letter case. May end with a space. */
export function commonWordPrefix(texts: readonly Maybe<string>[]): string {
  const [first = '', ...others] = compact(texts).toSorted();
  const isSharedAt = (index: number) =>
    others.every((other) => other.charAt(index).toLowerCase() === first.charAt(index).toLowerCase());

  let length = 0;
  while (length < first.length && isSharedAt(length)) length++;

  const prefix = first.slice(0, length);
  return prefix.endsWith(' ') ? prefix : prefix.split(' ').slice(0, -1).join(' ');
}

/** Only the first underscore: "in_progress" gives "in progress". `humanize` takes them all. */
export function underscoreToSpace(text: Maybe<string>): string {
  return (text ?? '').replace('_', ' ');
}

/** Only the first mark: "#12-4" gives "12-4". */
export function stripPunctuation(text: string): string {
  return text.replace(/[`~!@#$%^&*()\-_=+;:'",<>./?\\|]/, '');
}
