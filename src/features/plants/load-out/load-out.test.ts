import { startSession } from '@testing/start-session';
import { expect, it } from 'vitest';
import { DayTimes } from './day-times';
import { LoadOut } from './load-out';

const CALCULATOR = 'material-load-out-rate.job-production-plan-supply-demand-balance-calculator';

it('leaves no calculators behind, also if some were refused', async () => {
  const { app, store, demo } = await startSession();
  const site = await store.find('material-site', '1');
  const loadOut = new LoadOut(app, { site, day: demo.db.calendar.day(0), times: new DayTimes(app, {}) });
  loadOut.setUp();
  const pass = () => {
    loadOut.jobs.retry();
    return loadOut.jobs.wait();
  };

  const accept = demo.faults.add({
    method: 'POST',
    path: 'supply-demand-balance-calculators',
    status: 422,
  });
  expect(await pass()).not.toHaveLength(0);

  accept();
  await pass();
  expect(store.peekAll(CALCULATOR)).not.toHaveLength(0);
  loadOut.destroy();
  expect(store.peekAll(CALCULATOR)).toHaveLength(0);
});

it('shows every plan if none is chosen', async () => {
  const { app, store, demo } = await startSession();
  const site = await store.find('material-site', '1');
  const day = demo.db.calendar.day(0);
  const loadOut = new LoadOut(app, { site, day, times: new DayTimes(app, {}), planIds: [] });

  expect(await loadOut.jobs.wait()).not.toHaveLength(0);
  expect(loadOut.shownJobs.value).toEqual(loadOut.jobs.value);
});
