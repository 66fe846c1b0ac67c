const NUMBER = /^[+-]?(\d{1,3}(,\d{3})+|\d*)(\.\d*)?$/;
const WITH_DECIMAL_COMMA = /^[+-]?\d*,\d*$/;

/** The client itself writes thousands so. A number pad without a point writes 1.25 so. */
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
 * The number that a typed text stands for: null when it is blank, undefined when it is no number (yet), or may be two.
 * Commas must separate thousands, so that "1,5" is not taken for 15. Where the number pad has no point, it is 1.5.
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
