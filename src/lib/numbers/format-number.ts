import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';
import { remembered } from '../values/remembered';
import { toNumber, type Numeric } from './parse-number';

const DEFAULT_PATTERN = '0,0.[00]';

const TYPE_PATTERNS = {
  tons: '0,0.[00]',
  jobProductionPlanTons: '0,0.[00]',
  lbs: '0,0.[0]',
  currency: '$0,0.00',
  rate: '$0,0.0000',
  percentage: '0,0.[0]%',
  time: '0,0',
  seconds: '0,0',
  minutes: '0,0',
  hours: '0,0.[0]',
  distance: '0,0.[0]',
  default: DEFAULT_PATTERN,
};

export type NumberType = keyof typeof TYPE_PATTERNS;

export interface NumberFormat {
  /**
   * A pattern. "0,0" groups thousands, ".00" always shows two decimals, ".[00]" shows them if needed, and "[.]00" shows both or
   * none. "$" and "%" can be added.
   */
  format?: string;
  /** The kind of number. "currency|0" is a currency with no decimals. */
  type?: NumberType | `${NumberType}|${number}`;
  /** The number of decimals, if neither `format` nor `type` is given. */
  precision?: number;
  /** Cuts off further decimals instead of rounding. Without decimals in the format, the number is still rounded. */
  trim?: boolean;
}

/** Returns "" if the value is blank or not a number. Never returns "-0". */
export function formatNumber(value: Maybe<Numeric>, options: NumberFormat = {}): string {
  const number = toNumber(value);
  if (number === null) return '';

  const pattern = patternOf(options);
  const formatter =
    options.trim && pattern.includes('.') ? trimmingFormatterFor(pattern) : formatterFor(pattern);
  return formatter.format(number);
}

/** Returns the number that the format would show. For example, a percentage of 0.1254 shows 12.5. */
export function shownNumber(value: Maybe<Numeric>, options: NumberFormat = {}): number | null {
  return toNumber(formatNumber(value, options).replaceAll(/[$,%]/g, ''));
}

/** Changes the format so that all values show the same number of decimals: as many as the most exact value needs. */
export function withEvenDecimals(options: NumberFormat, values: readonly Maybe<Numeric>[]): NumberFormat {
  const pattern = patternOf(options);
  if (!pattern.includes('[')) return options;

  const decimals = values.map((value) => /\.(\d+)/.exec(formatNumber(value, options))?.[1]?.length ?? 0);
  const most = Math.max(0, ...decimals);

  return {
    ...options,
    format: pattern.replace(/\[?\.\]?0*(\[0+\])?/, most > 0 ? `.${'0'.repeat(most)}` : ''),
  };
}

export function formatCurrency(value: Maybe<Numeric>): string {
  return formatNumber(value, { type: 'currency' });
}

/** Writes a price per unit with two decimals, or with up to four if needed. */
export function formatPrice(value: Maybe<Numeric>): string {
  return formatNumber(value, { format: '$0.00[00]' });
}

/** Writes a fraction as a percentage: 0.125 becomes "12.5%". */
export function formatPercentage(value: Maybe<Numeric>): string {
  return formatNumber(value, { type: 'percentage' });
}

function patternOf({ format, type, precision }: NumberFormat): string {
  if (format) return format;
  if (!type) return withDecimals('0,0', precision);

  const [name, decimals] = type.split('|');
  const pattern = lookUp(TYPE_PATTERNS, name) ?? DEFAULT_PATTERN;
  return decimals === undefined ? pattern : withDecimals(pattern.replace(/\..*/, ''), Number(decimals));
}

function withDecimals(pattern: string, decimals = 0): string {
  return Number.isInteger(decimals) && decimals > 0 ? `${pattern}.${'0'.repeat(decimals)}` : pattern;
}

// Creating a formatter takes about fifty times as long as using it, and a table formats thousands of cells.
const formatterFor = remembered((pattern: string) => new Intl.NumberFormat('en-US', intlOptionsOf(pattern)));
const trimmingFormatterFor = remembered(
  (pattern: string) => new Intl.NumberFormat('en-US', { ...intlOptionsOf(pattern), roundingMode: 'trunc' }),
);

function intlOptionsOf(pattern: string): Intl.NumberFormatOptions {
  const [, fixed = '', optional = ''] = /\.\]?(0*)(?:\[(0+)\])?/.exec(pattern) ?? [];

  return {
    ...(pattern.includes('$') && { style: 'currency', currency: 'USD' }),
    ...(pattern.includes('%') && { style: 'percent' }),
    useGrouping: pattern.includes(','),
    minimumFractionDigits: fixed.length,
    maximumFractionDigits: fixed.length + optional.length,
    trailingZeroDisplay: pattern.includes('[.]') ? 'stripIfInteger' : 'auto',
    signDisplay: pattern.startsWith('+') ? 'exceptZero' : 'negative',
  };
}
