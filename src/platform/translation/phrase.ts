// With its half of the day: a language that drops "PM" from "12:15 PM" must not drop it from "3:15 PM".
const NUMBER = /\d+(?:[.,:/]\d+)*(?:\s?[AP]M\b)?/g;
const GAP = /\{(\d+)\}/g;

/** "1" belongs to the words around it: "1 load", but "2 loads". */
const numbersIn = (text: string) => (text.match(NUMBER) ?? []).filter((number) => number !== '1');

/** A text with gaps for its numbers: "Load {0} of {1}". */
export function phraseOf(text: string): string {
  let count = 0;
  return text.replace(NUMBER, (number) => (number === '1' ? number : `{${count++}}`));
}

/** The translation with the same gaps. None where it does not hold each of the text's numbers once, as it stands. */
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

/** Puts the text's numbers into the gaps. */
export function fillPhrase(phrase: string, text: string): string {
  const numbers = numbersIn(text);
  return phrase.replace(GAP, (gap, position) => numbers[Number(position)] ?? gap);
}
