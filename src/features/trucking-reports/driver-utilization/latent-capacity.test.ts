import { expect, test } from 'vitest';
import { distributionOf, latentCapacity, usualBand } from './latent-capacity';

const BANDS = [
  { band: 300, days: 4, cost: 1300 },
  { band: 350, days: 10, cost: 3700 },
  { band: 400, days: 2, cost: 1000 },
];

test.each([
  [300, 350, 200],
  [350, 400, 500],
  [500, 600, 0],
  [300, 300, 0],
])('from $%i up to $%i the trucks could have earned $%i more', (start, end, total) => {
  expect(latentCapacity(BANDS, start, end)).toEqual({
    total,
    share: total / 6000,
    driverDays: (total / 6000) * 16,
  });
});

test('no cost has no share, and no days have no capacity', () => {
  expect(latentCapacity([{ band: 0, days: 3, cost: 0 }], 0, 50)).toEqual({
    total: 150,
    share: null,
    driverDays: null,
  });
  expect(latentCapacity([], 0, 50)).toBeNull();
});

test('the shares run up to the whole from below and down from it above', () => {
  expect(usualBand(BANDS)).toBe(350);
  expect(distributionOf(BANDS).map((row) => [row.count_pct, row.at_most_pct, row.at_least_pct])).toEqual([
    [0.25, 0.25, 1],
    [0.625, 0.875, 0.75],
    [0.125, 1, 0.125],
  ]);
});
