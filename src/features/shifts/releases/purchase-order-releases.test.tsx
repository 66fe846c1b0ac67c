import type { Row } from '@demo/database/row';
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
    asked: () =>
      requests
        .filter(({ address }) => address.includes(PATH))
        .map(({ address }) => address.includes('updated-at-min')),
    nextPass: async () => {
      await vi.advanceTimersByTimeAsync(30_000);
      await piece.networkIdle();
    },
  };
}

test('a shift without releases is asked once', async () => {
  const { show, shift, asked, nextPass } = await start();
  show(<PurchaseOrderReleases shiftId={shift.id} />);

  await nextPass();
  await nextPass();
  expect(asked()).toEqual([false]);
});

test('the first release that dispatch gives to a shift shows on the open page once the shift has changed', async () => {
  const { show, demo, shift, networkIdle } = await start();
  const release = demo.db.get('material-purchase-order-releases', 1);
  const { rerender } = show(<PurchaseOrderReleases shiftId={shift.id} changedAt={new Date(1)} />);
  await networkIdle();

  release.set({ 'tender-job-schedule-shift': shift });
  rerender(<PurchaseOrderReleases shiftId={shift.id} changedAt={new Date(2)} />);
  expect(await screen.findByText(release.text('token'))).toBeVisible();
});

test('a failed first load says so and is repeated in full; later passes ask only for changes', async () => {
  const { show, demo, shift, asked, nextPass } = await start();
  const release = demo.db.get('material-purchase-order-releases', 1);
  release.set({ 'tender-job-schedule-shift': shift, 'updated-at': demo.db.calendar.at(-1) });
  demo.faults.add({ path: PATH, status: 500, times: 1 });

  show(<PurchaseOrderReleases shiftId={shift.id} />);
  await screen.findByText('The releases could not be loaded');

  await nextPass();
  expect(await screen.findByText(release.text('token'))).toBeVisible();

  await nextPass();
  expect(asked()).toEqual([false, false, true]);
});

test('a code that dispatch takes off the shift is gone from the open page after a minute', async () => {
  const { show, demo, clock, shift, nextPass } = await start();
  const release = demo.db.get('material-purchase-order-releases', 1);
  release.set({ 'tender-job-schedule-shift': shift });
  show(<PurchaseOrderReleases shiftId={shift.id} />);
  await screen.findByText(release.text('token'));

  release.set({ 'tender-job-schedule-shift': null });
  clock.advance(60_000);
  await nextPass();
  await waitFor(() => expect(screen.queryByText(release.text('token'))).toBeNull());
});

test('releases that another page had loaded show no longer once they were deleted or given to another shift', async () => {
  const { show, demo, store, shift, networkIdle } = await start();
  const [deleted, moved, kept] = demo.db.all('material-purchase-order-releases') as [Row, Row, Row];
  for (const release of [deleted, moved, kept]) {
    release.set({ 'tender-job-schedule-shift': shift });
    await store.find('material-purchase-order-release', release.id, { include: 'tender-job-schedule-shift' });
  }
  const [goneCode, movedCode, code] = [deleted, moved, kept].map((release) => release.text('token'));
  deleted.remove();
  moved.set({ 'tender-job-schedule-shift': addWorkingShift(demo.db, demo.db.calendar.now).shift });

  show(<PurchaseOrderReleases shiftId={shift.id} />);
  await networkIdle();
  await waitFor(() => expect(screen.queryByText(movedCode ?? '')).toBeNull());
  expect(screen.queryByText(goneCode ?? '')).toBeNull();
  expect(screen.getByText(code ?? '')).toBeVisible();
});
