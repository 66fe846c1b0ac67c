import { readKey, type Key } from '../lists/key';
import { compact, type Maybe } from '../values/presence';
import { toNumber, type Numeric } from './parse-number';

type Numbers = Maybe<readonly Maybe<Numeric>[]>;

/** How far a value may be from the others, in interquartile ranges. The usual number is 1.5. */
const OUTLIER_FENCE = 1.25;

const blanksAsZero = (values: Numbers) => (values ?? []).map((value) => toNumber(value) ?? 0);
const nonZero = (values: Numbers) => compact(blanksAsZero(values));
const ascending = (values: readonly number[]) => values.toSorted((a, b) => a - b);

/** Blank values count as 0. */
export function sum(values: Numbers): number {
  return blanksAsZero(values).reduce((total, value) => total + value, 0);
}

export function sumBy<T>(list: Maybe<readonly T[]>, key: Key<T, Maybe<Numeric>>): number {
  return sum(list?.map((item) => readKey(item, key)));
}

/** Blank values count as 0. Returns null for an empty list. */
export function mean(values: Numbers): number | null {
  return values?.length ? sum(values) / values.length : null;
}

/** Returns 0 if all values are negative. */
export function maxAtLeastZero(values: Numbers): number {
  return blanksAsZero(values).reduce((max, value) => Math.max(max, value), 0);
}

/** Blank values count as 0. Returns 0 for an empty list. */
export function minWithBlanksAsZero(values: Numbers): number {
  return values?.length ? blanksAsZero(values).reduce((min, value) => Math.min(min, value)) : 0;
}

/** Zeros count. Returns 0 for an empty list. */
export function medianWithZeros(values: Numbers): number {
  const sorted = ascending(blanksAsZero(values));
  const middle = (sorted.length - 1) / 2;
  return sum([sorted[Math.floor(middle)], sorted[Math.ceil(middle)]]) / 2;
}

/** Zeros and blank values do not count, because nobody has measured them. Undefined if no value is left. */
export function medianWithoutZeros(values: Numbers): number | undefined {
  const measured = nonZero(values);
  return measured.length > 0 ? medianWithZeros(measured) : undefined;
}

/** Removes zeros, and values that are far from the others. If fewer than four values were measured, all stay. */
export function withoutOutliers<T extends Maybe<Numeric>>(values: Maybe<readonly T[]>): T[] {
  const all = values ?? [];
  const sorted = ascending(nonZero(all));
  if (sorted.length < 4) return [...all];

  const [lower, upper] = quartiles(sorted);
  const reach = OUTLIER_FENCE * (upper - lower);

  return all.filter((value) => {
    const number = toNumber(value);
    return !!number && number >= lower - reach && number <= upper + reach;
  });
}

function quartiles(sorted: readonly number[]): [number, number] {
  const at = (index: number) => sorted[Math.min(index, sorted.length - 1)] ?? 0;
  const quarter = sorted.length / 4;

  if (!Number.isInteger(quarter)) return [at(Math.floor(quarter)), at(Math.ceil(3 * quarter))];
  return [(at(quarter - 1) + at(quarter)) / 2, (at(3 * quarter - 1) + at(3 * quarter)) / 2];
}
