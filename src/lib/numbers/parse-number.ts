import type { Maybe } from '../values/presence';

/** The server sends decimals both as numbers and as texts. */
export type Numeric = number | string;

/** "12" and 12.5 are numeric; "12px", "" and null are not. */
export function isNumeric(value: unknown): boolean {
  return toNumber(value) !== null;
}

/** A finite number, or null for anything that is not numeric. */
export function toNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** Finds an amount in typed text: "$1,234.50" gives 1234.5. Signs are ignored, and ".5" is not read. */
export function parseNumber(value: Maybe<Numeric>): number | null {
  const digits = String(value ?? '').replace(/[^\d.]/g, '');
  return /^\d+(\.\d+)*$/.test(digits) ? Number.parseFloat(digits) : null;
}
