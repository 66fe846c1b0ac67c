import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { isTooSoon } from './user-location-request';

test.each([
  [-120, '41.9', true, true, 'green'],
  [300, '41.9', false, true, 'yellow'],
  [899, '41.9', false, true, 'yellow'],
  [900, '41.9', false, false, 'grey'],
  [null, '41.9', false, false, 'grey'],
  [0, null, false, false, 'grey'],
])(
  'a position %s seconds old at latitude %s',
  async (lastKnownLatencySeconds, lastKnownLatitude, isLive, wasRecentlyLive, statusColor) => {
    const { store } = await startServices();
    const estimate = store.create('user-location-estimate', {
      lastKnownLatencySeconds,
      lastKnownLatitude,
      lastKnownLongitude: '-88.3',
    });

    expect(estimate).toMatchObject({ isLive, wasRecentlyLive, trackingStatus: { statusColor } });
  },
);

test.each([
  [-90, 270],
  [0, 0],
  [null, null],
])('a heading of %s degrees is shown as %s', async (lastKnownHeading, expected) => {
  const { store } = await startServices();
  const estimate = store.create('user-location-estimate', { lastKnownHeading });

  expect(estimate.lastKnownHeadingNormalized).toBe(expected);
});

test('any of the errors can say that a request came too soon', () => {
  expect(
    isTooSoon([
      { title: 'No', detail: '' },
      { title: 'User cannot have multiple requests within 5 minutes', detail: '' },
    ]),
  ).toBe(true);
  expect(isTooSoon([{ detail: 'No' }])).toBe(false);
});
