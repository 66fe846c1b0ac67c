import { saveValues } from '@data/persistence/save-values';
import type { Row } from '@demo/database/row';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { driversOf } from '../people/members';
import { addPlan } from '../plans/add-plan';

test('a dispatch fails for a shift without a trucker, and running it again doubles no tender', async () => {
  const { store, demo } = await startServices({ as: 'planner' });
  const { db } = demo;
  const trucker = db.get('truckers', 1);
  const [driver] = driversOf(trucker);
  const job = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(40) }).one('zombie-job');
  const lineup = db.add('lineups', { customer: 1 });

  const lineUp = (values: object) =>
    db.add('lineup-job-schedule-shifts', {
      lineup,
      'job-schedule-shift': db.add('job-schedule-shifts', { job, 'start-at': db.calendar.at(40, '07:00') }),
      'is-ready-to-dispatch': true,
      ...values,
    });
  const [manned, stranded, unready] = [
    lineUp({ trucker, driver }),
    lineUp({}),
    lineUp({ 'is-ready-to-dispatch': false }),
  ];
  const offerCounts = () =>
    [manned, stranded, unready].map(
      (each: Row) => each.many('job-schedule-shift.tender-job-schedule-shifts').length,
    );

  const dispatch = await saveValues(store.create('lineup-dispatch', { lineupId: lineup.id }));
  demo.finishWork();
  await dispatch.reload();
  expect([dispatch.hasFailed, offerCounts()]).toEqual([true, [2, 1, 0]]);
  expect(
    manned.one('job-schedule-shift.accepted-broker-tender-job-schedule-shift.trucker-shift-set.driver'),
  ).toBe(driver);

  stranded.set({ trucker });
  await saveValues(store.create('lineup-dispatch-fulfillment-clerk', { lineupDispatch: dispatch }));
  demo.finishWork();
  await dispatch.reload();
  expect([dispatch.isSuccessful, offerCounts()]).toEqual([true, [2, 2, 0]]);
});
