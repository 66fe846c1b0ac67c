import { addMinutes } from '@lib/dates/instant';
import { expect, test } from 'vitest';
import { trendOf } from './trend';

const at = (minutes: number) => addMinutes('2030-05-14T10:00:00Z', minutes);

test.each([
  [
    'reaches 140 tons after 90 minutes',
    [
      [0, 20],
      [30, 60],
      [60, 100],
    ],
    2,
    90,
  ],
  [
    'is none at a pace slower than asked for',
    [
      [0, 10],
      [30, 20],
      [60, 30],
    ],
    2,
    undefined,
  ],
  [
    'needs more loads than trucks',
    [
      [0, 20],
      [30, 60],
    ],
    2,
    undefined,
  ],
  [
    'needs trucks',
    [
      [0, 20],
      [30, 60],
    ],
    0,
    undefined,
  ],
  [
    'needs totals that grow',
    [
      [0, 20],
      [30, 20],
      [60, 20],
    ],
    1,
    undefined,
  ],
])('a trend %s', (_, loads, truckCount, minutes) => {
  const trend = trendOf(
    loads.map(([minute = 0, tonsTotal = 0]) => ({ at: at(minute), tonsTotal })),
    truckCount,
    { mostMinutesPerTon: 1 },
  );

  expect(trend?.getTime(140)).toEqual(minutes && at(minutes));
  if (trend) expect(trend.getQuantity(at(90))).toBeCloseTo(140);
});
