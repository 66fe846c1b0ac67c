import { expect, test } from 'vitest';
import { getColorClass } from './get-color-class';

const SHARE = { multiplier: 100, better: 'higherIsBetter' } as const;
const WAIT = { multiplier: 1, better: 'lowerIsBetter' } as const;

test.each([
  [0.5, 0.8, SHARE, 'font-bold text-danger-ink'],
  [0.6, 0.8, SHARE, 'text-warning-ink'],
  [0.81, 0.8, SHARE, 'text-success-ink'],
  [0.805, 0.8, SHARE, ''],
  [0.5, null, SHARE, ''],
  [16, 10, WAIT, 'font-bold text-danger-ink'],
  [15, 10, WAIT, 'text-warning-ink'],
  [9, 10, WAIT, 'text-success-ink'],
])('%s against an earlier %s is coloured by the better direction', (current, previous, metric, expected) => {
  expect(getColorClass(current, previous, metric)).toBe(expected);
});
