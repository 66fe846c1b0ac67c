import type { Maybe } from '../values/presence';
import { wordsOf } from './words';

/** Returns the first letters of the first and the last word: "north main yard" gives "NY". */
export function initials(name: Maybe<string>): string {
  const letters = wordsOf(name).map(([letter = '']) => letter.toUpperCase());
  return letters.length > 1 ? `${letters[0]}${letters.at(-1)}` : letters.join('');
}

/** Returns the first letter of every word: "Ana de Soto" gives "AdS". */
export function allInitials(name: Maybe<string>): string {
  return wordsOf(name)
    .map(([letter]) => letter)
    .join('');
}
