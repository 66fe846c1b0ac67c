import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';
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
  /** A pattern: "0,0" groups, ".00" fixes decimals, ".[00]" allows them, "[.]00" shows both or none; "$" and "%". */
  format?: string;
  /** "currency|0" keeps what stands before the type's decimal point and fixes that many decimals. */
  type?: NumberType | `${NumberType}|${number}`;
  /** Fixed decimals, when neither a format nor a type is given. */
  precision?: number;
  /** Cuts the decimals off in place of rounding them. */
  trim?: boolean;
}

/** "" for a value that is blank or not a number. Never writes "-0". */
export function formatNumber(value: Maybe<Numeric>, options: NumberFormat = {}): string {
  const number = toNumber(value);
  return number === null ? '' : formatterFor(patternOf(options), options.trim ?? false).format(number);
}

/** The number that the format shows. As a percentage, 0.1254 is 12.5. */
export function shownNumber(value: Maybe<Numeric>, options: NumberFormat = {}): number | null {
  return toNumber(formatNumber(value, options).replaceAll(/[$,%]/g, ''));
}

/** The format with one number of decimals for all of the values: that which the most exact of them needs. */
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

/** A price per unit: two decimals, and up to four when needed. */
export function formatPrice(value: Maybe<Numeric>): string {
  return formatNumber(value, { format: '$0.00[00]' });
}

/** Takes a fraction: 0.125 gives "12.5%". */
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

// Making a formatter costs some fifty times what using one does, and tables format thousands of cells.
const formatters = new Map<string, Intl.NumberFormat>();

function formatterFor(pattern: string, trim: boolean): Intl.NumberFormat {
  const key = `${pattern} ${trim}`;
  let formatter = formatters.get(key);

  if (!formatter) {
    formatter = new Intl.NumberFormat('en-US', {
      ...intlOptionsOf(pattern),
      roundingMode: trim ? 'trunc' : 'halfExpand',
    });
    formatters.set(key, formatter);
  }
  return formatter;
}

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
