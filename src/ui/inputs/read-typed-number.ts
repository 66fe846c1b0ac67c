const NUMBER = /^[+-]?(\d{1,3}(,\d{3})+|\d*)(\.\d*)?$/;

/**
 * The number that a typed text stands for: null when it is blank, undefined when it is no number (yet).
 * Commas must separate thousands, so that "1,5" is not taken for 15.
 */
export function readTypedNumber(text: string): number | null | undefined {
  const trimmed = text.trim();
  if (trimmed === '') return null;
  if (!NUMBER.test(trimmed)) return undefined;

  const number = Number(trimmed.replaceAll(',', ''));
  return Number.isFinite(number) ? number : undefined;
}
