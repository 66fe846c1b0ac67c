// Include "AM" or "PM". If a translation writes "12:15 PM" as "12:15", the same translation would be wrong for "3:15 PM".
const NUMBER = /\d+(?:[.,:/]\d+)*(?:\s?[AP]M\b)?/g;
const GAP = /\{(\d+)\}/g;

/** Returns the numbers in a text, except 1. The words around that one differ: "1 load", but "2 loads". */
const numbersIn = (text: string) => (text.match(NUMBER) ?? []).filter((number) => number !== '1');

/** Replaces the numbers in a text by gaps: "Load {0} of {1}". */
export function phraseOf(text: string): string {
  let count = 0;
  return text.replace(NUMBER, (number) => (number === '1' ? number : `{${count++}}`));
}

/**
 * Replaces the numbers in a translation by the same gaps. Returns undefined unless the translation contains each
 * number of the text exactly once.
 */
export function translatedPhrase(translation: string, text: string): string | undefined {
  const numbers = numbersIn(text);
  const kept = numbersIn(translation);
  const isSame =
    new Set(numbers).size === numbers.length &&
    kept.length === numbers.length &&
    numbers.every((number) => kept.includes(number));

  return isSame
    ? translation.replace(NUMBER, (number) => (number === '1' ? number : `{${numbers.indexOf(number)}}`))
    : undefined;
}

/** Puts the numbers of a text into the gaps. */
export function fillPhrase(phrase: string, text: string): string {
  const numbers = numbersIn(text);
  return phrase.replace(GAP, (gap, position) => numbers[Number(position)] ?? gap);
}
