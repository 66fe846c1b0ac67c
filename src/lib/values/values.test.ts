import { keysToNullObject } from '@spare/values/objects';
import { truthy } from '@spare/values/truthy';
import { expect, test } from 'vitest';

test('reads a flag that travelled as text, and leaves other values as they are', () => {
  expect(['true', 'false', 'null', '', 'yes', 0].map((value) => truthy(value))).toEqual([
    true,
    false,
    false,
    undefined,
    'yes',
    0,
  ]);
  expect([0, '0', 1].map((value) => truthy(value, { isZeroFalsy: true }))).toEqual([false, false, 1]);
});

test('blanks every key', () => {
  expect(keysToNullObject(['startOn', 'endOn'])).toEqual({ startOn: null, endOn: null });
});
