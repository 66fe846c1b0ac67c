import { spawn } from '@core/tasks/spawn';
import { addPlan } from '@demo/domains/plans/add-plan';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { addPlanToLineup } from './add-plan-to-lineup';
import { CreateLineup } from './create-lineup';
import { CustomerLineupIsBrokered, isBrokeredByDefault } from './customer-lineup-is-brokered';
import { offeredLineups } from './offered-lineups';

test.each([
  ['02:00', '2024-05-01', 'night'],
  ['20:00', '2024-05-02', 'night'],
  ['07:00', '2024-05-02', 'day'],
  [null, '2024-05-02', 'day'],
  // A lineup's hours go by the clock of its branch, which is an hour behind New York.
  ['07:00', '2024-05-02', 'day', 'America/New_York'],
  ['04:30', '2024-05-01', 'night', 'America/New_York'],
])(
  'a plan of May 2 at %s gets, and is then offered, the lineup of %s, %s',
  async (time, date, timeLabel, zone?) => {
    const { app, store, demo } = await startSession();
    const plan = addPlan(demo.db.get('job-sites', 1), {
      'start-on': '2024-05-02',
      'start-time': time,
      'time-zone-id': zone ?? 'America/Chicago',
    });

    const lineup = store.peek('lineup', await app.use(CreateLineup).createLineupTask.perform(plan.id, '1'));

    expect([lineup?.date, lineup?.timeLabel]).toEqual([date, timeLabel]);

    const held = await store.find('job-production-plan', plan.id);
    expect(await spawn(store, () => offeredLineups(held))).toEqual([lineup]);
  },
);

test('a plan that is put on another lineup brings its shifts along, but for those that were dispatched', async () => {
  const { app, demo } = await startSession();
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': '2024-05-02', 'start-time': '07:00' });
  const [former, next] = db.all('lineups');
  const [waiting, dispatched] = [1, 2].map(() =>
    db.add('lineup-job-schedule-shifts', {
      lineup: former,
      'job-schedule-shift': db.add('job-schedule-shifts', { job: plan.one('zombie-job') }),
      'is-ready-to-dispatch': true,
    }),
  );
  db.add('lineup-dispatch-shifts', { 'lineup-job-schedule-shift': dispatched });

  await app.use(CreateLineup).addPlanTask.perform(next?.id ?? '', plan.id);
  await waitFor(() => expect(waiting?.one('lineup')).toBe(next));
  expect(dispatched?.one('lineup')).toBe(former);
  expect(waiting?.flag('is-ready-to-dispatch')).toBe(true);

  // A lost response does not keep the shifts behind.
  const path = '/v1/lineup-job-production-plans';
  demo.faults.add({ method: 'POST', path, drop: 'response', times: 2 });
  await app.use(CreateLineup).addPlanTask.perform(former?.id ?? '', plan.id);
  await waitFor(() => expect(waiting?.one('lineup')).toBe(former));
  await spawn(app, () => addPlanToLineup(app, next?.id ?? '', plan.id));
  await waitFor(() => expect(waiting?.one('lineup')).toBe(next));
});

test('whoever places a plan is told when trucks of a former lineup cannot be looked for', async () => {
  const { app, demo } = await startSession();
  const plan = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2024-05-02' });
  demo.faults.add({ method: 'GET', path: '/v1/job-production-plans', status: 422 });

  await app.use(CreateLineup).addPlanTask.perform(demo.db.all('lineups')[0]?.id ?? '', plan.id);
  await waitFor(() => expect(flashTexts(app).join()).toContain('may still wait there'));
});

test("a customer's brokered default is asked for once, but again after a failure", async () => {
  const { app, demo } = await startSession();
  const ask = app.use(CustomerLineupIsBrokered).defaultCustomerLineupJobScheduleShiftIsBrokered;
  demo.faults.add({ path: '/v1/customers/1', status: 422, times: 1 });

  const results = await Promise.all(['', '1', '1', '1'].map((id) => ask.perform(id)));

  expect(results).toEqual([false, undefined, true, true]);
  expect(demo.requests.filter(({ address }) => address.includes('is_brokered'))).toHaveLength(2);
});

test('a trucker whom a colleague has just made a direct one of the customer is not charged through the branch', async () => {
  const { app, clock, demo } = await startSession();
  const { db } = demo;
  const customer = db.get('customers', 1);
  customer.set({ '_brokers-lineup-shifts': false });
  const trucker = db.add('truckers', { 'company-name': 'Newcomer Hauling', broker: 1 });
  db.add('customer-truckers', { customer, trucker: db.add('truckers', { broker: 1 }) });
  const isBrokered = () => spawn(app, () => isBrokeredByDefault(app, '1', trucker.id));
  expect(await isBrokered()).toBe(true);

  db.add('customer-truckers', { customer, trucker });
  clock.advance(15_000);
  expect(await isBrokered()).toBe(false);
});
