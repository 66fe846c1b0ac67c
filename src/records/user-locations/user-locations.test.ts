import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { isTooSoon } from './user-location-request';

test.each([
  [-120, '41.9', true, 'green'],
  [300, '41.9', false, 'yellow'],
  [899, '41.9', false, 'yellow'],
  [900, '41.9', false, 'grey'],
  [null, '41.9', false, 'grey'],
  [0, null, false, 'grey'],
])(
  'a position %s seconds old at latitude %s',
  async (lastKnownLatencySeconds, lastKnownLatitude, isLive, statusColor) => {
    const { store } = await startServices();
    const estimate = store.create('user-location-estimate', {
      lastKnownLatencySeconds,
      lastKnownLatitude,
      lastKnownLongitude: '-88.3',
    });

    expect(estimate).toMatchObject({ isLive, trackingStatus: { statusColor } });
  },
);

test('any of the errors can say that a request came too soon', () => {
  expect(
    isTooSoon([
      { title: 'No', detail: '' },
      { title: 'User cannot have multiple requests within 5 minutes', detail: '' },
    ]),
  ).toBe(true);
  expect(isTooSoon([{ detail: 'No' }])).toBe(false);
});
