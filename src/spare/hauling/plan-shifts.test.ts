import { spawn } from '@core/tasks/spawn';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { startServices } from '@testing/start-services';
import { assert, expect, test } from 'vitest';
import { loadAcceptedAndCancelledShifts, loadShiftsWithWork } from './plan-shifts';

test("a plan's cancelled shifts come after the accepted ones, and have no work to load", async () => {
  const { app, store, demo } = await startServices();
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id);
  const load = () => spawn({ app }, () => loadAcceptedAndCancelledShifts(plan));

  const [first, ...others] = await load();
  assert(first);
  demo.db
    .get('tender-job-schedule-shifts', first.id)
    .set({ 'cancelled-at': demo.db.calendar.at(0, '06:00') });

  expect(others.length).toBeGreaterThan(0);
  expect(await load()).toEqual([...others, first]);
  expect(await spawn({ app }, () => loadShiftsWithWork(plan))).toEqual(others);
});
