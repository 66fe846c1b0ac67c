import { startServices } from '@testing/start-services';
import { when } from 'mobx';
import { expect, test } from 'vitest';
import { ShiftDetails } from './shift-details';

test('the details of one trucker’s shifts load page by page, and only once', async () => {
  const { app, store, demo } = await startServices();
  const shifts = await store.query('tender-job-schedule-shift', { page: { limit: 60 } });
  const truckerId = '1';
  const own = shifts.filter((shift) => shift.truckerId === truckerId);
  const open = () => {
    const details = new ShiftDetails(app, {
      shifts,
      truckerId,
      include: 'time-cards',
      hasDetails: (shift) => shift.hasReceived('timeCards'),
    });
    details.setUp();
    return details;
  };

  const details = open();
  await details.load.wait();
  expect([details.areAllLoaded, details.load.hasMore]).toEqual([false, true]);

  while (details.load.hasMore) {
    details.load.loadMore();
    await when(() => !details.load.isRunning);
  }
  expect(details.areAllLoaded).toBe(true);
  expect(new Set(details.load.records)).toEqual(new Set(own));

  const requestCount = demo.requests.length;
  open();
  expect(demo.requests).toHaveLength(requestCount);
});
