import { assign } from '@core/reactive/assign';
import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { MS_PER_MINUTE } from '@lib/dates/instant';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { Confirm } from '@ui/overlays/confirm';
import { expect, test } from 'vitest';
import { DaySummaries } from './day-summaries';
import { Maneuver, ManeuverTree, type PlanNode } from './maneuver-tree';
import { NewTruckShift } from './new-truck-shift';

/** Plans on a line from south to north. Each hauls from its own latitude to the next degree. */
function plansAt(latitudes: readonly number[]): PlanNode[] {
  const place = (latitude: number) => ({ addressLatitude: latitude, addressLongitude: -87 });
  const nodes: PlanNode[] = [];

  for (const latitude of latitudes)
    nodes.push({
      plan: { id: String(latitude), startSite: place(latitude) },
      planTripDestination: place(latitude + 1),
      bestKnownPlanTripDistance: 69,
      get eligiblePlansWithManeuvers() {
        return nodes.filter((node) => node !== this);
      },
    });

  return nodes;
}

const namesOf = (chain: readonly PlanNode[]) => chain.map(({ plan }) => plan.id).join();

test('a chain may come back to where it began, and two trees share their moves', () => {
  const [first, second] = plansAt([40, 41]);
  if (!first || !second) throw new Error('No plans');
  const args = { maneuvers: [], treeDepth: 2 };
  const trees = [first, second].map((node) => new ManeuverTree(args, node));

  expect(trees.flatMap((tree) => tree.treeArray.map(namesOf))).toEqual(['40,41,40', '41,40,41']);
  const [there, back] = trees[0]?.maneuversTreeArray[0] ?? [];
  expect(trees[1]?.maneuversTreeArray[0]).toEqual([back, there]);
  expect(new ManeuverTree({ ...args, treeDepth: 1 }, first).treeArray.map(namesOf)).toEqual(['40,41']);
});

test('the ten chains that save the most are kept, best first, and a detour counts against a chain', () => {
  const nodes = plansAt([40, ...Array.from({ length: 12 }, (_, index) => 41 + index / 4)]);
  const [start] = nodes;
  if (!start) throw new Error('No plans');
  const best = new ManeuverTree({ maneuvers: [], treeDepth: 1 }, start).bestManeuversTreeArray;

  expect(best.map(([maneuver]) => Number(maneuver?.goingTo.plan.id))).toEqual(
    Array.from({ length: 10 }, (_, index) => 41 + index / 4),
  );
  expect(best.at(-1)?.[0]?.emptyMilesReduced).toBeLessThan(0);

  const maneuver = new Maneuver(start, start);
  const straight = maneuver.bestKnownDistanceBetweenPlans;
  maneuver.planTripDistanceFromMaps = 0;
  expect(maneuver.bestKnownDistanceBetweenPlans).toBe(straight);
  maneuver.planTripDistanceFromMaps = 34.5;
  expect(maneuver.emptyMilesReducedByPct).toBe(50);
});

test("a plan without a start time has its day's plans beside it, but none that a colleague has put on another day, or deleted", async () => {
  const { app, demo, store, networkIdle, clock } = await startSession({ as: 'operations' });
  const { db } = demo;
  const live = livePlanOf(db);
  live.set({ 'start-time': null });
  const [moved, deleted] = db
    .where('job-production-plans', { 'start-on': live.text('start-on') })
    .filter((plan) => plan !== live && plan.one('customer.broker')?.id === '1') as [Row, Row];
  const plan = await store.find('lineup-view-only.job-production-plan', live.id);
  const day = new DaySummaries(app, { plan, branchId: '1' });
  const held = async () => {
    day.loadSummariesForToday.reload();
    await networkIdle();
    const ids = day.loadSummariesForToday.value?.map(({ id }) => id);
    return [moved, deleted].map(({ id }) => ids?.includes(id));
  };
  day.setUp();
  await networkIdle();
  expect(await held()).toEqual([true, true]);

  clock.advance(60_000);
  moved.set({ 'start-on': db.calendar.day(30) });
  deleted.remove();
  expect(await held()).toEqual([false, true]);

  clock.advance(10 * 60_000);
  expect(await held()).toEqual([false, false]);
});

test.each([
  ['the branch moves trucks among all of its customers', { kind: 'operations' }, false],
  ['a customer moves trucks only among its own plans', null, true],
])('%s', async (_, membershipForBranch, isOwnOnly) => {
  const { app, demo, store, sessionUser, networkIdle } = await startSession({ as: 'customer' });
  sessionUser.membershipForBranch = membershipForBranch;
  const live = livePlanOf(demo.db);
  const plan = await store.find('lineup-view-only.job-production-plan', live.id);
  const day = new DaySummaries(app, { plan, branchId: '1' });
  day.setUp();
  await networkIdle();

  const customerIds = new Set(day.loadSummariesForToday.value?.map(({ customerId }) => customerId));
  expect(customerIds).toContain(plan.customerId);
  expect(customerIds.size === 1).toBe(isOwnOnly);
});

test.each([
  ['without a start time comes at seven', null, '07:00'],
  ['with a start only at the job site comes for that', '20:00', '20:00'],
])("a truck for tomorrow's plan %s, and not today", async (_, jobSiteStart, expected) => {
  const { app, demo } = await startServices({ as: 'operations' });
  const { calendar } = demo.db;
  const row = livePlanOf(demo.db);
  row.set({
    'start-on': calendar.day(1),
    'start-time': null,
    'explicit-job-site-start-time': jobSiteStart,
  });
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);

  const { explicitNewShiftStartAt: startAt } = new NewTruckShift(app, { plan });
  expect(startAt).toEqual(new Date(calendar.at(1, expected)));
});

test('a truck for a plan that is not approved waits on the lineup, with its driver', async () => {
  const { app, demo, store } = await startServices({ as: 'operations' });
  const { db } = demo;
  const row = livePlanOf(db);
  row.set({ status: 'submitted' });
  const dispatchCount = db.all('lineup-dispatches').length;
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);

  const move = new NewTruckShift(app, { plan });
  assign(move.truck, { selectedTruckerId: '1', selectedDriverId: '5' });
  await spawn(store, () => move.save());

  const waiting = db.all('lineup-job-schedule-shifts').at(-1);
  expect([waiting?.one('driver')?.id, waiting?.flag('is-ready-to-dispatch')]).toEqual(['5', false]);
  expect(db.all('lineup-dispatches')).toHaveLength(dispatchCount);
});

test('no truck is moved to a plan that was called off since the page was loaded', async () => {
  const { app, demo, store } = await startServices({ as: 'operations' });
  const { db } = demo;
  const row = livePlanOf(db);
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);
  const count = db.all('job-schedule-shifts').length;
  const move = new NewTruckShift(app, { plan });
  assign(move.truck, { selectedTruckerId: '1' });

  row.set({ status: 'cancelled' });
  await expect(spawn(store, () => move.save())).rejects.toThrow('This plan was cancelled meanwhile');
  expect(db.all('job-schedule-shifts')).toHaveLength(count);
});

test('a truck that gets no place on the lineup leaves no shift behind, and can be moved by another try', async () => {
  const { app, demo, store } = await startServices({ as: 'operations' });
  const { db, faults } = demo;
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(livePlanOf(db).id);
  const count = db.all('job-schedule-shifts').length;
  const move = new NewTruckShift(app, { plan });
  assign(move, { isReadyToDispatch: false });
  assign(move.truck, { selectedTruckerId: '1' });
  const save = () => spawn(store, () => move.save());

  faults.add({ method: 'POST', path: '/v1/lineup-job-schedule-shifts', status: 500, times: 1 });
  await expect(save()).rejects.toThrow();
  expect(db.all('job-schedule-shifts')).toHaveLength(count);
  await save();
  expect(db.all('job-schedule-shifts')).toHaveLength(count + 1);
});

test('a driver whom a colleague has just given a shift gets a new one only once the user knows', async () => {
  const { app, demo, store, clock } = await startServices({ as: 'operations' });
  const { db } = demo;
  const row = livePlanOf(db);
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);
  const move = new NewTruckShift(app, { plan });
  assign(move, { isReadyToDispatch: false });
  assign(move.truck, { selectedTruckerId: '1', selectedDriverId: '5' });
  await move.otherWork.wait();

  const theirs = db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': move.explicitNewShiftStartAt.toISOString(),
  });
  const [offer] = addTender([theirs], { seller: db.get('truckers', 1), status: 'accepted' });
  offer?.set({ 'seller-operations-contact': 5 });
  clock.advance(MS_PER_MINUTE);
  const count = db.all('job-schedule-shifts').length;

  const save = () => spawn(store, () => move.save());
  await expect(save()).rejects.toThrow('This driver has another shift at that time.');
  expect(db.all('job-schedule-shifts')).toHaveLength(count);
  await save();
  expect(db.all('job-schedule-shifts')).toHaveLength(count + 1);
});

test('what else is ready on the lineup goes out with a new truck only if the user says so', async () => {
  const { app, demo, store } = await startServices({ as: 'operations' });
  const { db } = demo;
  const row = livePlanOf(db);
  row.set({ status: 'approved' });
  const lineup = db.get('lineups', 1);
  db.add('lineup-job-production-plans', { lineup, 'job-production-plan': row });
  const unapproved = addPlan(db.get('job-sites', 1), { 'job-name': 'Unapproved Yard', status: 'editing' });
  const job = unapproved.one('zombie-job');
  const other = db.add('job-schedule-shifts', { job, 'start-at': row.get('start-at') });
  db.add('lineup-job-schedule-shifts', { lineup, 'job-schedule-shift': other, 'is-ready-to-dispatch': true });
  const dispatchCount = db.all('lineup-dispatches').length;
  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);

  const move = new NewTruckShift(app, { plan });
  assign(move.truck, { selectedTruckerId: '1', selectedDriverId: '5' });
  demo.faults.add({ path: 'filter[is_ready_to_dispatch]', status: 422, times: 1 });
  await expect(spawn(store, () => move.save())).rejects.toThrow(/may still go out with its next dispatch/);
  const saving = spawn(store, () => move.save());
  const question = () => app.use(Confirm).current?.title;
  await waitFor(() => expect(question()).toBe('Send out 1 other shift too?'));
  expect(app.use(Confirm).current?.message).toContain('not approved: Unapproved Yard');
  app.use(Confirm).current?.answer(false);
  await saving;

  expect([move.hasGoneOut, db.all('lineup-dispatches').length]).toEqual([false, dispatchCount]);
  expect(db.all('lineup-job-schedule-shifts').at(-1)?.one('driver')?.id).toBe('5');
});

test("a truck is moved from today's plan list, and its driver is assigned once the tender is accepted", async () => {
  let releaseLastPlans = () => {};
  const { user, demo } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/job-production-plans',
    prepare({ db, faults }) {
      releaseLastPlans = faults.hold({ path: 'filter[practically_start_on]' });
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.today }))
        if (['editing', 'submitted'].includes(plan.text('status')))
          plan.set({ status: 'approved', 'is-on-hold': true });
    },
  });
  const { db } = demo;
  const source = livePlanOf(db);
  const before = db.all('job-schedule-shifts').length;

  await screen.findAllByRole('link', { name: source.text('job-name') });
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Move Trucks' }));
  const dialog = within(await screen.findByRole('dialog'));
  // The dialog waits for the last plans, because each of them could change the order of the moves.
  await import('./truck-moves-dialog');
  await sleep(200);
  expect(dialog.queryByRole('combobox', { name: 'From' })).toBeNull();
  releaseLastPlans();
  // This plan is in Arizona, where no other plan is within reach.
  await pickOption(user, 'From', /Harvest Commons/);
  await dialog.findByText('Nowhere to move to');
  await pickOption(user, 'From', new RegExp(source.text('job-name')));
  await dialog.findAllByText('On hold');
  await user.click((await dialog.findAllByRole('button', { name: /^Move to/ }))[0] ?? document.body);
  await user.click((await dialog.findAllByRole('radio', { name: 'Another truck' }))[0] ?? document.body);

  await user.click(dialog.getByRole('button', { name: 'Move Truck' }));
  await dialog.findByText(/can't be blank/);
  await pickOption(user, 'Trucker', db.get('truckers', 1).text('company-name'));
  await user.click(dialog.getByRole('combobox', { name: 'Driver' }));
  await user.click((await screen.findAllByRole('option'))[1] ?? document.body);
  await user.click(dialog.getByRole('checkbox', { name: 'Accept the tender for the trucker' }));
  demo.faults.add({ method: 'POST', path: '/v1/lineup-dispatches', status: 422, detail: 'Busy', times: 1 });
  await user.click(dialog.getByRole('button', { name: 'Move Truck' }));
  await dialog.findByText('Busy');
  // The user may give up now, and must know that the truck is still to come.
  await dialog.findByText(/may still go out with its next dispatch/);

  const other = db.get('truckers', 2);
  await pickOption(user, 'Trucker', other.text('company-name'));
  await user.click(dialog.getByRole('combobox', { name: 'Driver' }));
  await user.click((await screen.findAllByRole('option'))[1] ?? document.body);
  await user.click(dialog.getByRole('button', { name: 'Move Truck' }));
  await dialog.findByText('The new shift has gone out.');
  // So a colleague who wants to send the same driver elsewhere reads about this shift before the trucker has accepted it.
  expect(db.all('lineup-job-schedule-shifts').at(-1)?.one('driver')).toBeTruthy();
  demo.finishWork();

  expect(db.all('job-schedule-shifts')).toHaveLength(before + 1);
  const shift = db.all('job-schedule-shifts').at(-1);
  expect(shift?.one('lineup-job-schedule-shift.trucker')).toBe(other);
  await waitFor(() =>
    expect(shift?.one('accepted-broker-tender-job-schedule-shift.seller-operations-contact')).toBeTruthy(),
  );
});
