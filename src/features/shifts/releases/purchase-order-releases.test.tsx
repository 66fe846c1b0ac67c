import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { afterEach, expect, test, vi } from 'vitest';
import { PurchaseOrderReleases } from './purchase-order-releases';

const PATH = '/v1/material-purchase-order-releases';

afterEach(() => vi.useRealTimers());

async function start() {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const piece = await startPiece({ as: 'driver' });
  const { db, requests } = piece.demo;

  return {
    ...piece,
    shift: addWorkingShift(db, db.calendar.now).shift,
    release: db.get('material-purchase-order-releases', 1),
    requestCount: () => requests.filter(({ address }) => address.includes(PATH)).length,
    nextPass: async () => {
      await vi.advanceTimersByTimeAsync(30_000);
      await piece.networkIdle();
    },
  };
}

test('a shift without releases is asked once, and again when it has changed, because dispatch may have given it one', async () => {
  const { show, release, shift, requestCount, nextPass } = await start();
  const { rerender } = show(<PurchaseOrderReleases shiftId={shift.id} changedAt={new Date(1)} />);
  await nextPass();
  await nextPass();
  expect(requestCount()).toBe(1);

  release.set({ 'tender-job-schedule-shift': shift });
  rerender(<PurchaseOrderReleases shiftId={shift.id} changedAt={new Date(2)} />);
  expect(await screen.findByText(release.text('token'))).toBeVisible();
});

test('a failed first load says so, and the driver can try again', async () => {
  const { show, user, demo, release, shift } = await start();
  release.set({ 'tender-job-schedule-shift': shift });
  demo.faults.add({ path: PATH, status: 500, times: 1 });

  show(<PurchaseOrderReleases shiftId={shift.id} />);
  await screen.findByText('The releases could not be loaded');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect(await screen.findByText(release.text('token'))).toBeVisible();
});

test('a code that dispatch gives to another truck leaves the open page at the next pass', async () => {
  const { show, demo, release, shift, nextPass } = await start();
  release.set({ 'tender-job-schedule-shift': shift });
  show(<PurchaseOrderReleases shiftId={shift.id} />);
  await screen.findByText(release.text('token'));

  release.set({ 'tender-job-schedule-shift': addWorkingShift(demo.db, demo.db.calendar.now).shift });
  await nextPass();
  await waitFor(() => expect(screen.queryByText(release.text('token'))).toBeNull());
});
