import { percentChange } from '@spare/numbers/arithmetic';
import { expect, test } from 'vitest';
import { floatEqual, roundTo, roundUpTo, safeDivide } from './arithmetic';
import { formatNumber, type NumberFormat, withEvenDecimals } from './format-number';
import { columnLetters, ordinal, padTwoDigits, signedNumber } from './number-texts';
import { isNumeric, parseNumber } from './parse-number';
import {
  maxAtLeastZero,
  medianWithoutZeros,
  minWithBlanksAsZero,
  medianWithZeros,
  sum,
  withoutOutliers,
} from './statistics';

test.each<[number | string | null, NumberFormat, string]>([
  [1234.5, {}, '1,235'],
  ['1234.5', { type: 'tons' }, '1,234.5'],
  [-1234.5, { type: 'currency' }, '-$1,234.50'],
  [1.5, { type: 'rate' }, '$1.5000'],
  [0.125, { type: 'percentage' }, '12.5%'],
  [1234.5, { precision: 2 }, '1,234.50'],
  [1234.5, { type: 'currency|0' }, '$1,235'],
  [12.5, { type: 'percentage|1' }, '12.5'],
  [-0.0000004, { type: 'tons' }, '0'],
  [-0.001, { type: 'currency' }, '$0.00'],
  [2.999, { type: 'tons' }, '3'],
  [2.999, { type: 'tons', trim: true }, '2.99'],
  [0.29, { type: 'tons', trim: true }, '0.29'],
  [2.9, { type: 'minutes', trim: true }, '3'],
  [1234.125, { format: '$0.00[00]', type: 'tons' }, '$1234.125'],
  [3, { format: '0[.]00' }, '3'],
  [3.5, { format: '0[.]00' }, '3.50'],
  [null, { type: 'currency' }, ''],
  [Number.NaN, {}, ''],
])('formats %s with %o as %s', (value, options, text) => {
  expect(formatNumber(value, options)).toBe(text);
});

test.each<[NumberFormat, string[]]>([
  [{ type: 'tons' }, ['3.00', '12.25']],
  [{ type: 'percentage' }, ['300.0%', '1,224.9%']],
  [{ format: '0[.]00' }, ['3.00', '12.25']],
  [{ precision: 0 }, ['3', '12']],
])('the figures of a column by %j have the same decimals', (format, texts) => {
  const even = withEvenDecimals(format, [3, 12.249, null]);

  expect([3, 12.249].map((value) => formatNumber(value, even))).toEqual(texts);
});

test('writes small number texts', () => {
  expect([5, 0, -5, null].map(signedNumber)).toEqual(['+5', '0', '-5', '']);
  expect([7, 123, null].map(padTwoDigits)).toEqual(['07', '123', '00']);
  expect([0, 1, 26, 28, 702, 703].map(columnLetters)).toEqual(['', 'A', 'Z', 'AB', 'ZZ', 'AAA']);
  expect([1, 2, 11, 23, 30, 112].map(ordinal)).toEqual(['1st', '2nd', '11th', '23rd', '30th', '112th']);
});

test('reads numbers from texts', () => {
  expect(['$1,234.50', '1.2.3', '7', '.5', '5.', 'none', null].map(parseNumber)).toEqual([
    1234.5,
    1.2,
    7,
    null,
    null,
    null,
    null,
  ]);
  expect(['12', 12.5, '12px', '', ' ', null, Infinity].filter(isNumeric)).toEqual(['12', 12.5]);
});

test('compares and divides without surprises', () => {
  expect([floatEqual(1, 1.02), floatEqual(1, 1.03), floatEqual('x', 1), floatEqual(null, '')]).toEqual([
    true,
    false,
    false,
    true,
  ]);
  expect([0.5, 0].map((tolerance) => floatEqual(1, 1.4, tolerance))).toEqual([true, false]);
  expect([safeDivide(5, 0), safeDivide(null, 2), safeDivide('5', 2)]).toEqual([0, 0, 2.5]);
  expect([percentChange('150.9', 100), percentChange(5, 0), percentChange(null, 5)]).toEqual([
    50,
    null,
    null,
  ]);
  expect(roundTo(1.005, 2)).toBe(1.01);
  expect([roundUpTo(0.07, 0.01), roundUpTo(0.21, 0.1), roundUpTo(16, 15)]).toEqual([0.07, 0.3, 30]);
});

test('each statistic has its own way with zeros and blanks', () => {
  expect([
    sum(['2', 3, null]),
    maxAtLeastZero([-3, -1]),
    minWithBlanksAsZero([3, null, 5]),
    minWithBlanksAsZero([3, 5]),
  ]).toEqual([5, 0, 0, 3]);
  expect([medianWithZeros([10, 9, 2]), medianWithZeros([4, 0, 2, 8]), medianWithZeros([])]).toEqual([
    9, 3, 0,
  ]);
  expect([medianWithoutZeros([4, 0, 2, '8']), medianWithoutZeros([0, null])]).toEqual([4, undefined]);
});

test.each([
  { values: [100, 1, 2, 3, 0, 4, 5, 6, 7], kept: [1, 2, 3, 4, 5, 6, 7] },
  { values: [1, 2, 3, 4, 5, 6, 7, 11.5], kept: [1, 2, 3, 4, 5, 6, 7, 11.5] },
  { values: [1, 2, 3, 4, 5, 6, 7, 12], kept: [1, 2, 3, 4, 5, 6, 7] },
  { values: [1, 50, 51, 52, 53], kept: [50, 51, 52, 53] },
  { values: [0, 5, 9], kept: [0, 5, 9] },
])('drops the outliers of $values', ({ values, kept }) => {
  expect(withoutOutliers(values)).toEqual(kept);
});
