const NUMBER = /^[+-]?(\d{1,3}(,\d{3})+|\d*)(\.\d*)?$/;

/** "21,4" and "0,125", but not "1,250": that is how the client itself writes thousands. */
const WITH_DECIMAL_COMMA = /^[+-]?(0?,\d*|\d+,\d{0,2})$/;

/**
 * The number that a typed text stands for: null when it is blank, undefined when it is no number (yet).
 * Commas must separate thousands, so that "1,5" is not taken for 15. Where the number pad has no point, it is 1.5.
 */
export function readTypedNumber(text: string, hasDecimalComma = false): number | null | undefined {
  const typed = text.trim();
  const trimmed = hasDecimalComma && WITH_DECIMAL_COMMA.test(typed) ? typed.replace(',', '.') : typed;
  if (trimmed === '') return null;
  if (!NUMBER.test(trimmed)) return undefined;

  const number = Number(trimmed.replaceAll(',', ''));
  return Number.isFinite(number) ? number : undefined;
}
