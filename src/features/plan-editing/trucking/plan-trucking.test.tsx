import { spawn } from '@core/tasks/spawn';
import { saveValues } from '@data/persistence/save-values';
import { addPlan } from '@demo/domains/plans/add-plan';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { liveShiftsOf, PlanShifts } from '@features/shifts/plan-shifts/plan-shifts';
import { addMinutes } from '@lib/dates/instant';
import { acceptanceNote } from '@records/shifts/acceptance-note';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { FormController } from '@ui/forms/form-controller';
import { Confirm } from '@ui/overlays/confirm';
import { autorun } from 'mobx';
import { expect, onTestFinished, test } from 'vitest';
import { BalanceState } from './balance-state';
import { calculateBalance, missingPrerequisitesForBalancedShiftCreation } from './calculate-balance';
import { ShiftDemandBuilder } from './shift-demand-builder';
import { ShiftDemandDialog } from './shift-demand-dialog';
import { agreedParameters, TruckingParameters } from './trucking-parameters';

test.each([
  [null, [22, 22, null], { tonsPerCycle: 22 }],
  [null, [22, 21, 22], {}],
  [null, [null], {}],
  [20, [22, 22], {}],
])('a plan with %s tons per cycle takes from %j: %j', (own, earlier, expected) => {
  expect(
    agreedParameters(
      { tonsPerCycle: own },
      earlier.map((tonsPerCycle) => ({ tonsPerCycle })),
    ),
  ).toEqual(expected);
});

test.each([
  ['a new plan', 0, 'X-900', 19],
  ['a plan made two days ago', -2, 'X-900', 0],
  ['a short job number', 0, 'X9', 0],
])('filling from earlier plans: %s', async (_case, day, jobNumber, tons) => {
  const { app, store, demo } = await startSession();
  const site = demo.db.get('job-sites', 1);
  addPlan(site, { 'job-number': jobNumber, 'tons-per-cycle': 19 });
  const row = addPlan(site, {
    'job-number': jobNumber,
    'tons-per-cycle': null,
    'created-at': demo.db.calendar.at(day, '06:00'),
  });

  const parameters = new TruckingParameters(app, { plan: await store.find('job-production-plan', row.id) });
  await parameters.fillFromEarlierPlansTask.perform(jobNumber);

  expect(row.number('tons-per-cycle')).toBe(tons);
  expect(parameters.setAutomatically).toEqual(tons ? ['tonsPerCycle'] : []);
});

test('a new plan is filled from the latest days of its job, not from the first', async () => {
  const { app, store, demo } = await startSession();
  const add = (day: number, tons: number | null) =>
    addPlan(demo.db.get('job-sites', 1), {
      'job-number': 'X-900',
      'start-on': demo.db.calendar.day(day),
      'tons-per-cycle': tons,
    });
  for (const day of [-9, -8, -7]) add(day, 19);
  for (const day of [-3, -2, -1]) add(day, 22);

  const plan = await store.find('job-production-plan', add(0, null).id);
  await new TruckingParameters(app, { plan }).fillFromEarlierPlansTask.perform('X-900');

  expect(plan.tonsPerCycle).toBe(22);
});

test('values of another job go when its number is corrected, but not those that somebody has entered', async () => {
  const { app, store, demo } = await startSession();
  const add = (values: object) =>
    addPlan(demo.db.get('job-sites', 1), { 'start-on': demo.db.calendar.day(-1), ...values });
  const cycle = { 'cost-per-crew-hour': 900, 'cost-per-truck-hour': 130, 'tons-per-cycle': 19 };
  add({ 'job-number': 'X-900', ...cycle });
  add({ 'job-number': 'X-901', ...cycle, 'cost-per-crew-hour': 400, 'cost-per-truck-hour': null });
  const blank = Object.fromEntries(Object.keys(cycle).map((name) => [name, null]));
  const row = add({ 'job-number': 'X-900', 'start-on': demo.db.calendar.day(0), ...blank });

  const plan = await store.find('job-production-plan', row.id);
  const parameters = new TruckingParameters(app, { plan });
  await parameters.fillFromEarlierPlansTask.perform('X-900');
  const cycleOfPlan = () => [plan.costPerCrewHour, plan.costPerTruckHour, plan.tonsPerCycle];
  expect(cycleOfPlan()).toEqual([900, 130, 19]);
  parameters.markAsTyped('tonsPerCycle');
  await spawn(app, () => saveValues(plan, { tonsPerCycle: 21, jobNumber: 'X-901' }));

  await parameters.fillFromEarlierPlansTask.perform('X-901');
  expect(cycleOfPlan()).toEqual([400, null, 21]);
  expect(parameters.setAutomatically).toEqual(['costPerCrewHour']);
});

test.each([
  [false, ['Tons Per Cycle']],
  [true, []],
])('with prerequisites met: %s, the missing ones are %j', (areTransactionPrerequisites, expected) => {
  const transactionPrerequisites = [{ start_time: true, 'TONS__per-cycle': false }];

  expect(
    missingPrerequisitesForBalancedShiftCreation({ areTransactionPrerequisites, transactionPrerequisites }),
  ).toEqual(expected);
});

async function startBuilder() {
  const { app, store, demo, show } = await startPiece();
  const { db } = demo;
  const row = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(30) });
  const old = db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-at': row.text('start-at') });

  const include = 'start-site,job-production-plan-trailer-classifications';
  const plan = await store.find('job-production-plan', row.id, { include });
  const demand = [2, 5, 3, 6].map((trucks, index) => ({
    at: addMinutes(row.text('start-at'), index),
    demand: trucks,
  }));
  const builder = new ShiftDemandBuilder(app, { plan, demand });
  await app.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);

  return {
    app,
    demo,
    show,
    plan,
    old,
    demand,
    builder,
    build: () => spawn(builder, () => builder.save()),
    notices: () => flashTexts(app),
  };
}

test('shifts are built for each rise in demand, in place of the old ones', async () => {
  const { plan, old, demand, build, notices } = await startBuilder();

  await build();

  expect(liveShiftsOf(plan).map((shift) => shift.startAt)).toEqual(
    [0, 0, 1, 1, 1, 3, 3, 3].map((index) => demand[index]?.at),
  );
  expect(plan.idsOf('jobScheduleShifts')).not.toContain(old.id);
  expect(notices()).toEqual(['8 shifts were built to match the demand of the segments.']);
});

test('accepted shifts are named and stay, unless the planner has them cancelled', async () => {
  const { demo, plan, old, builder, build } = await startBuilder();
  demo.db.add('tender-job-schedule-shifts', {
    tender: demo.db.add('broker-tenders', {
      job: old.one('job'),
      seller: demo.db.get('truckers', 1),
      status: 'accepted',
    }),
    'job-schedule-shift': old,
  });
  await builder.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);

  expect(acceptanceNote(builder.removableShifts)).toMatch(/^Already accepted: 1 shift \(.+\)\.$/);
  await build();
  expect(old.get('cancelled-at')).toBeFalsy();

  builder.shouldClearExistingShifts = true;
  await build();
  expect(old.get('cancelled-at')).toBeTruthy();
});

test('shifts that a colleague has built meanwhile are shown before any are built besides', async () => {
  const { demo, plan, old, build } = await startBuilder();
  demo.db.add('job-schedule-shifts', { job: old.one('job'), 'start-at': old.text('start-at') });

  await expect(build()).rejects.toThrow('Meanwhile 1 shift was added');
  expect(liveShiftsOf(plan)).toHaveLength(2);

  await build();
  expect(liveShiftsOf(plan)).toHaveLength(8);
});

test('no trucks are built for the former start of a plan that a colleague has put off meanwhile', async () => {
  const { demo, plan, build } = await startBuilder();
  demo.db.get('job-production-plans', plan.id).set({ 'start-time': '10:00' });

  await expect(build()).rejects.toThrow('Meanwhile the plan was moved');
  expect(liveShiftsOf(plan)).toHaveLength(1);
});

test('before planned shifts are removed, the user reads who has accepted one or checked in meanwhile', async () => {
  const { app, demo, plan, old, demand, show } = await startBuilder();
  const state = new BalanceState(app, { plan });
  const offer = demo.db.add('tender-job-schedule-shifts', {
    tender: demo.db.add('broker-tenders', {
      job: old.one('job'),
      seller: demo.db.get('truckers', 1),
      status: 'accepted',
    }),
    'job-schedule-shift': old,
  });
  demo.db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': offer });

  state.deleteExistingPlannedShiftsTask.start();
  await waitFor(() =>
    expect(app.use(Confirm).current?.message).toMatch(/Already accepted: 1 shift.* At work: a driver/),
  );

  show(<ShiftDemandDialog {...{ plan, demand }} onClose={() => {}} />);
  await screen.findByText(/^Removes 1 shift.* At work: a driver/);
});

test('when one shift is refused, the others are listed, and a second try builds only that one', async () => {
  const { demo, plan, builder, build, notices } = await startBuilder();
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-schedule-shifts',
    status: 422,
    detail: 'No room',
    times: 1,
  });

  await expect(build()).rejects.toThrow('No room');

  expect(liveShiftsOf(plan)).toHaveLength(7);
  expect(notices()).toEqual([]);

  builder.shouldClearExistingShifts = false;
  await build();
  expect(liveShiftsOf(plan)).toHaveLength(8);
});

test('shifts are built although the page is left while the old ones are being removed', async () => {
  const { app, demo, plan, old, builder } = await startBuilder();
  const release = demo.faults.hold({ method: 'DELETE' });

  const page = new FormController(app, { model: builder });
  page.submit();
  await expect.poll(() => demo.requests.at(-1)?.method).toBe('DELETE');
  page.destroy();
  builder.destroy();
  release();

  await expect.poll(() => liveShiftsOf(plan)).toHaveLength(8);
  expect(plan.idsOf('jobScheduleShifts')).not.toContain(old.id);
});

test('a refused calculation leaves the last balance standing', async () => {
  const { demo, plan } = await startBuilder();
  const state = new BalanceState(plan.app, { plan });
  // Reads the errors, as the card does. A failure that nothing reads would be reported.
  onTestFinished(autorun(() => state.calculation.errors));
  const first = await state.calculation.wait();

  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-supply-demand-balance-calculators',
    status: 422,
    detail: 'Busy',
  });
  state.calculation.retry();
  await expect(state.calculation.wait()).rejects.toThrow('Busy');

  expect(state.calculation.errors).toMatchObject([{ detail: 'Busy' }]);
  expect(first).toBeDefined();
  expect(state.calculator).toBe(first);
});

test('a balance of the observed trucks has the loads and the trucks of the day so far', async () => {
  const { app, store, demo } = await startSession();
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id);

  const { coercedTransactions, coercedTrucks } = await spawn({ app }, () =>
    calculateBalance(plan, { useObservedSupplyParameters: true }),
  );

  expect(coercedTransactions[0]?.at).toBeInstanceOf(Date);
  expect(coercedTrucks[0]?.startAt).toBeInstanceOf(Date);
});
