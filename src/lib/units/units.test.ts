import { limitNumber } from '@spare/units/distance';
import { expect, test } from 'vitest';
import { haversineDistance, truckDrivingMinutes } from './distance';
import { convertQuantityToMetric, tonsToCubicYards } from './quantity';

test('keeps a proximity within its range of miles', () => {
  expect([50, 1000.4, 5000, 'far'].map((meters) => limitNumber(meters))).toEqual([161, 1000, 3218, null]);
});

test('measures the way between two positions, longitude first', () => {
  expect(haversineDistance([-87.6298, 41.8781], [-74.006, 40.7128], 'km')).toBeCloseTo(1144.3, 0);
  expect(haversineDistance([-87.6298, 41.8781], [-74.006, 40.7128], 'miles')).toBeCloseTo(711, 0);
  expect(truckDrivingMinutes(54 * 60)).toBe(60);
});

const plan = {
  defaultLbsPerCubicFoot: 100,
  jobProductionPlanSegments: [{}, { productionMeasurement: { depthInches: 2, densityLbsPerCubicFoot: 150 } }],
};

test.each([
  ['ton', {}, 27],
  ['lbs', {}, 54_000],
  ['CY', {}, tonsToCubicYards(27, 145)],
  ['cy', { plan }, 20],
  ['cy', { plan, materialType: { lbsPerCubicFoot: 125 } }, 16],
  ['sy', { plan }, 240],
])('27 tons in %s, and back', (abbreviation, context, quantity) => {
  expect(convertQuantityToMetric({ abbreviation }, { ...context, quantity: 27 })).toBeCloseTo(quantity);
  expect(convertQuantityToMetric({ abbreviation }, { ...context, quantity, inverse: true })).toBeCloseTo(27);
});

test('converts nothing that it would have to guess', () => {
  expect(convertQuantityToMetric({ abbreviation: 'sy' }, { quantity: 27 })).toBeUndefined();
  expect(
    convertQuantityToMetric({ metric: 'volume', abbreviation: 'gal' }, { quantity: 27 }),
  ).toBeUndefined();
  expect(convertQuantityToMetric({ abbreviation: 'cy' }, { quantity: null })).toBeUndefined();
});
