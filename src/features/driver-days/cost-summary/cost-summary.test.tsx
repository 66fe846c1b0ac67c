import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { DriverDaysCostSummary } from './driver-days-cost-summary';

test.each([
  [null, '2026-06-09'],
  ['1', ''],
])('without both a trucker and a day nothing is asked for: %s, %s', async (truckerId, day) => {
  const { show, demo, answered } = await startPiece();
  const asked = demo.requests.length;
  show(<DriverDaysCostSummary truckerId={truckerId} day={day} onChangeDate={vi.fn()} />);

  await screen.findByText('Nobody drove on this day');
  await answered();
  expect(demo.requests.slice(asked)).toEqual([]);
});
