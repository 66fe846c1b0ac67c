import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { DriverDaysCostSummary } from './driver-days-cost-summary';

test.each([
  [null, '2026-06-09'],
  ['1', ''],
])('without both a trucker and a day nothing is asked for: %s, %s', async (truckerId, day) => {
  const { show, demo, networkIdle } = await startPiece();
  const asked = demo.requests.length;
  show(<DriverDaysCostSummary truckerId={truckerId} day={day} onChangeDate={vi.fn()} />);

  await screen.findByText('Nobody drove on this day');
  await networkIdle();
  expect(demo.requests.slice(asked)).toEqual([]);
});

test('another day never shows the costs of the last one, also when it cannot be loaded', async () => {
  const { show, demo } = await startPiece();
  const { calendar } = demo.db;
  const summaryOf = (day: string) => <DriverDaysCostSummary truckerId="1" day={day} onChangeDate={vi.fn()} />;
  const { rerender } = show(summaryOf(calendar.today));
  await screen.findByRole('table');

  demo.faults.add({ path: '/v1/trucker-shift-sets', drop: true });
  rerender(summaryOf(calendar.day(1)));
  await screen.findByRole('button', { name: /Try again/i });
  expect(screen.queryByRole('table')).toBeNull();
});

test('whoever goes back to today finds the new day there tomorrow', async () => {
  const { demo, router, user, visit } = await startApp({ as: 'trucker' });
  await visit(`/browse/branches/1/truckers/1/monitor/day?date=${demo.db.calendar.day(-1)}`);

  await user.click(await screen.findByRole('button', { name: 'Next day' }));
  await waitFor(() => expect(router.current?.query.date).toBeUndefined());
});
