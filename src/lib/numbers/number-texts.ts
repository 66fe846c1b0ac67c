import type { Maybe } from '../values/presence';
import type { Numeric } from './parse-number';

export function signedNumber(value: Maybe<Numeric>): string {
  return Number(value) > 0 ? `+${value}` : String(value ?? '');
}

export function padTwoDigits(value: Maybe<Numeric>): string {
  return String(value ?? '').padStart(2, '0');
}

/** "1st", "12th", "23rd". */
export function ordinal(number: number): string {
  const isTeen = Math.floor(number / 10) % 10 === 1;
  return `${number}${(isTeen ? undefined : ['th', 'st', 'nd', 'rd'][number % 10]) ?? 'th'}`;
}

/** Returns the name of a column in a spreadsheet: 1 gives "A", and 27 gives "AA". */
export function columnLetters(column: number): string {
  if (!(column > 0)) return '';

  const lastLetter = String.fromCharCode('A'.charCodeAt(0) + ((column - 1) % 26));
  return columnLetters(Math.floor((column - 1) / 26)) + lastLetter;
}
