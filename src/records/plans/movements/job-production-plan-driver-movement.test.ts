import { range } from '@lib/lists/range';
import { startServices } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { coerceDate } from './coerce-date';

test('cuts its rows into fragments, and takes medians of whole minutes', async () => {
  const { store } = await startServices();
  const stretch = (start: string, end: string, isDriving: boolean) => ({
    start_at: `2024-05-01 ${start}`,
    end_at: `2024-05-01 ${end}`,
    is_driving: isDriving,
  });

  const movement = store.create('job-production-plan-driver-movement', {
    relativeLocationValues: range(1, 12).map((value) => [value]),
    relativeLocationFragmentStartIndexes: [0, 5, 9],
    segmentMovementFragments: [
      { segments: [stretch('08:00:30', '08:10:10', true), stretch('08:10:10', '08:14:10', false)] },
      { segments: [stretch('09:00:00', '09:00:50', true)] },
    ],
  });

  expect(movement.relativeLocationFragmentValues.map((rows) => rows.length)).toEqual([5, 4, 3]);
  expect(movement.isDrivingMedianMinutes).toBe(9);
  expect(movement.isNotDrivingMedianMinutes).toBe(4);
});

test('reads the time of a row, and warns of one that it cannot', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

  expect([coerceDate('2024-05-01 13:05:00 UTC'), coerceDate('soon')]).toEqual([
    new Date('2024-05-01T13:05:00Z'),
    null,
  ]);
  expect(warn.mock.calls).toEqual([['Invalid date input: soon']]);
  warn.mockRestore();
});
