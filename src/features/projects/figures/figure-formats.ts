import type { RecordOf } from '@core/store/record-types';
import { formatNumber } from '@lib/numbers/format-number';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import type { Numeric } from '@lib/numbers/parse-number';
import { MISSING, type Maybe } from '@lib/values/presence';

const SMALL = 10;

export function formatDollars(amount: Maybe<number>): string {
  return formatNumber(amount, { format: '$0,0' }) || MISSING;
}

/** The format of a price per unit. It has two decimals, or up to four if the price needs them. */
export const UNIT_PRICE = { format: '$0,0.00[00]' };

export function formatUnitPrice(price: Maybe<Numeric>): string {
  return formatNumber(price, UNIT_PRICE);
}

/** Formats the price without a dollar sign, for an input that has its own. */
export function formatBareUnitPrice(price: Maybe<Numeric>): string {
  return formatUnitPrice(price).replace('$', '');
}

/** Formats a number, with decimals only if it is small. For figures in a row, pass the same `size`, so that all look alike. */
export function formatBySize(value: Maybe<number>, unit: '' | '$' = '', size = Math.abs(value ?? 0)): string {
  return formatNumber(value, { format: `${unit}${size > SMALL ? '0,0' : '0,0.00'}` }) || MISSING;
}

/**
 * Spread this into a table's column of quantities. It shows decimals, because a quarter of a lump sum is often done at a time.
 */
export const QUANTITY = { type: 'number', format: { type: 'default' } } as const;

export function formatInUnit(quantity: Maybe<number>, unit: Maybe<RecordOf<'unit-of-measure'>>): string {
  return formatQuantityIn(unit?.abbrLabel, quantity) || MISSING;
}

/** Returns null if there is no divisor, so that no screen shows "Infinity". */
export function ratioOf(dividend: number | null, divisor: Maybe<number>): number | null {
  return divisor && dividend !== null ? dividend / divisor : null;
}
