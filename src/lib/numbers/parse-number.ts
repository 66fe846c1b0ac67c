import type { Maybe } from '../values/presence';

/** The server sends some decimals as numbers and some as texts. */
export type Numeric = number | string;

/** "12" and 12.5 are numeric; "12px", "" and null are not. */
export function isNumeric(value: unknown): boolean {
  return toNumber(value) !== null;
}

/** Returns a finite number, or null if the value is no number. */
export function toNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** Finds an amount in a typed text: "$1,234.50" gives 1234.5. It ignores signs, and cannot read ".5". */
export function parseNumber(value: Maybe<Numeric>): number | null {
  const digits = String(value ?? '').replace(/[^\d.]/g, '');
  return /^\d+(\.\d+)*$/.test(digits) ? Number.parseFloat(digits) : null;
}
