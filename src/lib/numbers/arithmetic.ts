import type { Maybe } from '../values/presence';
import { toNumber, type Numeric } from './parse-number';

const TOLERANCE = 0.02;

/** Returns 0 if either number is blank or 0. */
export function safeDivide(dividend: Maybe<Numeric>, divisor: Maybe<Numeric>): number {
  const [a, b] = [toNumber(dividend), toNumber(divisor)];
  return a && b ? a / b : 0;
}

export function roundTo(value: number, decimals = 0): number {
  const factor = 10 ** decimals;
  return Math.round(withoutNoise(value * factor)) / factor;
}

/** Rounds the parts so that they still add up to the rounded total. */
export function roundTogether(parts: readonly number[], decimals: number): number[] {
  let soFar = 0;

  return parts.map((part) => {
    const before = roundTo(soFar, decimals);
    soFar += part;

    return roundTo(roundTo(soFar, decimals) - before, decimals);
  });
}

export function roundUpTo(value: number, step: number): number {
  return withoutNoise(Math.ceil(withoutNoise(value / step)) * step);
}

export function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}

/** Whether two amounts differ by no more than `tolerance`, which is a rounding error by default. Null and "" count as 0. */
export function floatEqual(a: Maybe<Numeric>, b: Maybe<Numeric>, tolerance = TOLERANCE): boolean {
  return roundTo(Math.abs(Number(a) - Number(b)), 2) <= (tolerance || TOLERANCE);
}

/** Computers store decimals slightly wrong, so 1.005 would be rounded down. Fifteen digits remove that error. */
function withoutNoise(value: number): number {
  return Number(value.toPrecision(15));
}
