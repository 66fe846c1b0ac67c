import { formatNumber } from '../numbers/format-number';

const IRREGULAR = new Map([
  ['person', 'people'],
  ['foreman', 'foremen'],
  ['foot', 'feet'],
  ['analysis', 'analyses'],
]);

const UNCOUNTABLE = new Set(['equipment', 'feedback', 'information', 'paid']);

/** Abbreviations that have no plural. */
const UNITS = new Set(['cdy', 'cy', 'dy', 'lf', 'sy']);

/** Only for words that users read. For the server's type names, use `wireTypeOf`. */
export function pluralize(phrase: string): string {
  return phrase.replace(/[a-z]+$/i, (word) => {
    const lower = word.toLowerCase();
    const irregular = IRREGULAR.get(lower);

    if (irregular) return word.charAt(0) + irregular.slice(1);
    if (UNCOUNTABLE.has(lower) || /[^su]s$/.test(lower)) return word;
    if (/(s|x|ch|sh)$/.test(lower)) return `${word}es`;
    return /[^aeiou]y$/.test(lower) && !UNITS.has(lower) ? `${word.slice(0, -1)}ies` : `${word}s`;
  });
}

/** "1 load", "1,250.5 tons". */
export function countOf(count: number, singular: string, plural = pluralize(singular)): string {
  const amount = formatNumber(count, { type: 'default' });
  return `${amount} ${amount === '1' ? singular : plural}`;
}
