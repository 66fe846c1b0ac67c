const NUMBER = /^[+-]?(\d{1,3}(,\d{3})+|\d*)(\.\d*)?$/;
const WITH_DECIMAL_COMMA = /^[+-]?\d*,\d*$/;

/**
 * "1,250" can mean 1250 or 1.25. The client writes thousands with a comma. But if a phone's number pad has no point, users write
 * decimals with one.
 */
const WITH_TWO_MEANINGS = /^[+-]?[1-9]\d{0,2},\d{3}$/;

/**
 * Returns both meanings of "1,250" if the number pad has a comma but no point: 1250 and 1.25. Only the user knows which one is
 * meant.
 */
export function meaningsOf(text: string, hasDecimalComma: boolean): number[] {
  const typed = text.trim();
  if (!hasDecimalComma || !WITH_TWO_MEANINGS.test(typed)) return [];

  return ['', '.'].map((sign) => Number(typed.replace(',', sign)));
}

/**
 * Returns the number that a typed text means. Returns null for a blank text, and undefined if it is no number or has two
 * meanings. A comma must separate thousands, so that "1,5" does not become 15. Only if the number pad has no point is "1,5" the
 * same as 1.5.
 */
export function readTypedNumber(text: string, hasDecimalComma = false): number | null | undefined {
  if (meaningsOf(text, hasDecimalComma).length > 0) return undefined;

  const typed = text.trim();
  const trimmed = hasDecimalComma && WITH_DECIMAL_COMMA.test(typed) ? typed.replace(',', '.') : typed;
  if (trimmed === '') return null;
  if (!NUMBER.test(trimmed)) return undefined;

  const number = Number(trimmed.replaceAll(',', ''));
  return Number.isFinite(number) ? number : undefined;
}
