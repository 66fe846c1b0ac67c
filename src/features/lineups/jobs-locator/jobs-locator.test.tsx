import { resolved } from '@core/tasks/waits';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { formatDay } from '@lib/dates/format-in-zone';
import { addMinutes } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, onTestFinished, test, vi } from 'vitest';
import { bestMovableShifts } from './best-movable-shifts';
import { cellColors } from './cell-colors';
import { TruckMover } from './truck-mover';

const at = (minutes: number) => addMinutes('2030-05-14T10:00:00Z', minutes);

test('a dispatcher ranks the trucks of the other plans, and moves a driver to the one that needs them', async () => {
  const { user, demo } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const { db } = demo;
  const plan = livePlanOf(db);
  const before = plan.many('job-schedule-shifts').length;

  const pickPlan = async () =>
    user.click(
      await screen.findByRole('button', { name: new RegExp(`Find trucks for ${plan.text('job-name')}`) }),
    );

  // Another day has other plans, so changing the day ends the search for trucks.
  await pickPlan();
  await screen.findByRole('table', { name: 'Trucks to move' });
  for (const name of ['Next day', 'Previous day']) await user.click(screen.getByRole('button', { name }));
  expect(screen.queryByRole('table', { name: 'Trucks to move' })).toBeNull();

  await pickPlan();
  const jobSite = plan.one('job-site');
  await pickOption(user, 'Send trucks to', jobSite?.text('name') ?? '');
  const table = within(await screen.findByRole('table', { name: 'Trucks to move' }));
  await waitFor(() => expect(table.getAllByText(/^\$\d/).length).toBeGreaterThan(1));

  await user.click(table.getAllByRole('checkbox')[0] ?? document.body);
  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  const dialog = within(await screen.findByRole('dialog'));
  demo.faults.add({ method: 'POST', path: '/v1/lineup-dispatches', status: 422, detail: 'Busy', times: 1 });
  await user.click(await dialog.findByRole('button', { name: 'Move 1 Driver' }));
  await dialog.findByText('Busy');
  // The driver already has the new shift, so nobody can be picked for another one.
  expect(screen.getByRole('button', { name: 'Move Drivers', hidden: true })).toBeTruthy();
  await user.click(dialog.getByRole('button', { name: 'Move 1 Driver' }));

  await waitFor(() => expect(plan.many('job-schedule-shifts')).toHaveLength(before + 1));
  const moved = plan.many('job-schedule-shifts').at(-1);
  await waitFor(() => expect(moved?.one('lineup-job-schedule-shift.lineup-dispatch-shift')).toBeTruthy());
  expect(moved?.one('lineup-job-schedule-shift.driver')).toBeTruthy();
  expect(moved?.one('start-site')).toEqual(jobSite);
});

test('a driver who has hauled for a plan that is complete by now has two shifts, unless one was cancelled', async () => {
  const { store, demo } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/jobs-locator',
    prepare({ db }) {
      for (const [index, cancelledAt] of [null, db.calendar.now].entries()) {
        const day = { 'trucker-shift-set': db.add('trucker-shift-sets') };
        liveShiftOf(db, index).set(day);
        const { plan } = addWorkingShift(db, db.calendar.now, { ...day, 'cancelled-at': cancelledAt });
        plan.set({ status: 'complete' });
      }
    },
  });
  await screen.findAllByRole('button', { name: /^Find trucks for/ });

  const days = [0, 1].map(
    (index) =>
      store.peek('jobs-locator.tender-job-schedule-shift', liveShiftOf(demo.db, index).id)?.truckerShiftSet,
  );
  expect(days.map((day) => day?.hasMultipleShifts)).toEqual([true, false]);
});

test.each([
  ['jobs-locator', 0],
  ['material-transaction-directions', 0],
  // This page begins with yesterday.
  ['monitor/plans/by-date', -1],
])('on the morning after %s was opened, a click leads on to the new day', async (page, day) => {
  const { user, clock, demo } = await startApp({ as: 'operations', at: `/browse/branches/1/${page}` });
  const next = await screen.findByRole('button', { name: 'Next day' });
  clock.advance(24 * 3_600_000);

  await user.click(next);
  await screen.findByText(formatDay(demo.db.calendar.day(day), 'ddd, MMM D, YYYY'));
});

test('whoever looks for trucks reads which job is on hold, and so needs none', async () => {
  await startApp({
    as: 'operations',
    at: '/browse/branches/1/jobs-locator',
    prepare: ({ db }) => livePlanOf(db).set({ 'job-name': 'Elm Lane', 'is-on-hold': true }),
  });
  const find = await screen.findByRole('button', { name: /^Find trucks for Elm Lane/ });
  expect(find.closest('li')).toHaveTextContent(/On hold/);
});

test('while the plans load with the trailers of the chosen plan, the page does not claim that no truck can move', async () => {
  const { user, demo } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const jobName = livePlanOf(demo.db).text('job-name');
  const find = await screen.findByRole('button', { name: new RegExp(`Find trucks for ${jobName}`) });
  const respond = demo.faults.hold({ path: '/v1/job-production-plans' });

  await user.click(find);
  await screen.findByText(`Trucks for ${jobName}`);
  expect(screen.queryByText('No truck can move')).toBeNull();

  respond();
  await screen.findByRole('table', { name: 'Trucks to move' });
});

test('a search that stays open loads the new tickets, then ranks the trucks, and ends with its day', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { user, demo, clock } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const jobName = livePlanOf(demo.db).text('job-name');
  const findPlan = () => screen.findByRole('button', { name: new RegExp(`Find trucks for ${jobName}`) });
  await user.click(await findPlan());
  const table = within(await screen.findByRole('table', { name: 'Trucks to move' }));
  await user.click(table.getAllByRole('checkbox')[0] ?? document.body);

  /** Lets the trucks refresh once, hours later. */
  const refreshAfter = async (hours: number) => {
    clock.advance(hours * 3_600_000);
    addLiveTicket(demo.db, 'accepted');
    const { length } = demo.requests;
    const loadedTypes = () =>
      demo.requests
        .slice(length)
        .flatMap(({ address }) => address.match(/job-production-plans|user-location-estimates/)?.[0] ?? []);

    await act(() => vi.advanceTimersByTimeAsync(60_000));
    await waitFor(() =>
      expect(uniq(loadedTypes())).toEqual(['job-production-plans', 'user-location-estimates']),
    );
    expect((await findPlan()).closest('li')?.textContent).not.toContain('No load since');
    expect(screen.getByRole('button', { name: 'Move 1 Driver' })).toBeTruthy();
  };

  await refreshAfter(1.5);

  // Nobody knows what was hauled during an outage, so the plan does not count as idle.
  demo.faults.add({ path: '/v1/job-production-plans', status: 503, detail: 'Busy' });
  await refreshAfter(1.5);
  await screen.findByText(/Busy/);

  demo.faults.clear();
  clock.advance(24 * 3_600_000);
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  await screen.findByText(formatDay(demo.db.calendar.day(0), 'ddd, MMM D, YYYY'));
  expect(screen.queryByText(`Trucks for ${jobName}`)).toBeNull();
});

test('a search for trucks that was left leaves no plan out when the user returns', async () => {
  const { user, demo, router } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const findPlans = () => screen.findAllByRole('button', { name: /^Find trucks for/ });
  const { length } = await findPlans();

  const jobName = livePlanOf(demo.db).text('job-name');
  await user.click(screen.getByRole('button', { name: new RegExp(`Find trucks for ${jobName}`) }));
  await screen.findByRole('table', { name: 'Trucks to move' });
  router.transitionTo('browse.branches.show.job-production-plans');
  await waitFor(() => expect(screen.queryByRole('table', { name: 'Trucks to move' })).toBeNull());
  router.transitionTo('browse.branches.show.jobs-locator');

  await waitFor(async () => expect(await findPlans()).toHaveLength(length));
});

test('a user who returns after hours reads at once which plans have had no load since', async () => {
  const { clock, demo, visit } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const findPlan = () =>
    screen.findByRole('button', {
      name: new RegExp(`Find trucks for ${livePlanOf(demo.db).text('job-name')}`),
    });
  await findPlan();
  await visit('/about');
  clock.advance(3 * 3_600_000);

  await visit('/browse/branches/1/jobs-locator');
  expect((await findPlan()).closest('li')?.textContent).toContain('No load since');
});

test('another plan is shown none of the last one’s costs, and its own truck is not moved to it', async () => {
  const { user, demo } = await startApp({ as: 'operations', at: '/browse/branches/1/jobs-locator' });
  const findTrucksFor = async (name: string) =>
    user.click(
      await screen.findByRole('button', { name: (label) => label.startsWith(`Find trucks for ${name}`) }),
    );

  await findTrucksFor(livePlanOf(demo.db).text('job-name'));
  const table = within(await screen.findByRole('table', { name: 'Trucks to move' }));
  await waitFor(() => expect(table.getAllByText(/^\$\d/).length).toBeGreaterThan(1));
  const row = table.getAllByRole('row')[1];
  await user.click(table.getAllByRole('checkbox')[0] ?? document.body);
  await screen.findByRole('button', { name: 'Move 1 Driver' });

  demo.faults.hold({ path: '/google/maps/directions' });
  await findTrucksFor(row?.querySelectorAll('td')[1]?.textContent ?? 'no plan');
  expect(await screen.findByRole('button', { name: 'Move Drivers' })).toHaveProperty('disabled', true);
  await screen.findByRole('table', { name: 'Trucks to move' });
  expect(screen.queryAllByText(/^\$\d/)).toEqual([]);
});

test('the day is the branch’s, also when the page is the first to be opened', async () => {
  const { demo } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/jobs-locator',
    prepare: ({ db }) => db.get('brokers', 1).set({ 'default-time-zone-id': 'Pacific/Kiritimati' }),
  });
  const days = () =>
    demo.requests.flatMap(({ address }) => address.match(/(?<=filter\[start_on\]=)[^&]*/)?.[0] ?? []);

  await waitFor(() => expect(days()).not.toEqual([]));
  expect(days()).toEqual(['2026-06-11']);
});

test('a driver whose phone has gone silent is no longer live', async () => {
  const { app, demo, store } = await startServices();
  const plans = await store.query('jobs-locator.job-production-plan', {
    filter: { id: livePlanOf(demo.db).id },
    include: 'tender-job-schedule-shifts.tender,tender-job-schedule-shifts.seller-operations-contact',
  });
  const mover = new TruckMover(app, {
    day: '2026-06-10',
    plans,
    setTrailerClassificationsOnPlanSelect() {},
    refreshPlans: () => resolved(undefined),
  });
  mover.truckReceiverPlanId = 'another';
  const isAnyLive = () => mover.allBrokerShifts.some((shift) => shift.driverLocationEstimateWrapper?.isLive);

  await mover.getDriverLocationEstimatesTask.perform();
  expect(isAnyLive()).toBe(true);

  for (const estimate of demo.db.all('user-location-estimates')) estimate.remove();
  await mover.getDriverLocationEstimatesTask.perform();
  expect(isAnyLive()).toBe(false);
});

test('a truck whose plan is over in time gets a full star, one that can join half a star, and an unknown cost comes last', () => {
  const plan = (start: number, end: number) => ({
    startAt: at(start),
    estimatedEndAt: undefined,
    plannedEndAt: at(end),
  });
  const truck = (end: number, movementCost: number | undefined) => ({
    jobProductionPlan: plan(-240, end),
    hasLessThanFiveHoursOfWork: true,
    travelMinutesToReceivingPlan: 30,
    movementCost,
  });
  const [free, freeAndUnknown, joining, tooLate] = [
    truck(0, 9),
    truck(0, undefined),
    truck(120, 5),
    truck(250, 1),
  ];
  const receiving = { ...plan(60, 300), averageCycleTime: 20.7, plannedCycleTime: null };

  expect(bestMovableShifts(receiving, [freeAndUnknown, joining, free, tooLate])).toEqual({
    fullStarShifts: [free, freeAndUnknown],
    halfStarShifts: [joining],
  });
  // 120 minutes, 30 of driving and 20 of a cycle make 170. A plan that ends exactly then is over too soon.
  expect(bestMovableShifts({ ...receiving, plannedEndAt: at(170) }, [joining]).halfStarShifts).toEqual([]);
});

test('cells at the top of their scale are strong', async () => {
  const { app } = await startServices();
  const mover = new TruckMover(app, {
    day: '2031-05-14',
    plans: [],
    setTrailerClassificationsOnPlanSelect() {},
    refreshPlans: () => resolved(undefined),
  });
  mover.setMaxTravelTimeBetweenSites([120, 45, 900, null]);
  expect([mover.maxTravelTimeBetweenSites, mover.maxTravelTimeBetweenSites10ThPct]).toEqual([15, 45]);

  mover.setMaxMovementCost([12, 99.5]);
  expect(mover.getColors(100, 'movementCost')).toMatchObject({ pct: 0, textColor: 'white' });
  expect(mover.getColors(50, 'movementCost')).toMatchObject({ pct: 0.5, textColor: 'inherit' });
  expect(cellColors(null, 'minutesWorked', mover)).toMatchObject({ pct: undefined, bgColor: 'inherit' });
});

test('what a plan counts in loads adds nothing to the tons that are left, and what its segments place goes before its materials', async () => {
  const { store } = await startServices();
  const plan = store.create('jobs-locator.job-production-plan', {
    jobProductionPlanMaterialTypes: Object.entries({ Ton: 780, Load: 6 }).map(([name, quantity]) =>
      store.create('jobs-locator.job-production-plan-material-type', {
        quantity,
        unitOfMeasure: store.create('jobs-locator.unit-of-measure', { name }),
      }),
    ),
  });

  expect(plan.remainingQuantity).toBe(780);

  plan.jobProductionPlanSegments = [
    store.create('jobs-locator.job-production-plan-segment', { quantity: 900 }),
  ];
  expect(plan.remainingQuantity).toBe(900);
});

test.each([
  [30, true],
  [90, false],
])('work that has brought nothing for %i minutes has an estimated end: %s', async (minutes, isEstimated) => {
  const { store, clock } = await startServices();
  const startAt = addMinutes(clock.now(), -minutes);
  const plan = store.create('jobs-locator.job-production-plan', {
    startAt,
    jobProductionPlanSegments: [
      store.create('jobs-locator.job-production-plan-segment', { plannedMinutes: 60 }),
    ],
    jobProductionPlanMaterialTypes: [
      store.create('jobs-locator.job-production-plan-material-type', { quantity: 100 }),
    ],
  });

  expect(Boolean(plan.estimatedEndAt)).toBe(isEstimated);
  expect(plan.plannedEndAt).toEqual(addMinutes(startAt, 60));
});

test('a truck is due half a cycle and a cycle after its last ticket, and no more once its time card has ended', async () => {
  const { store } = await startServices();
  const plan = store.create('jobs-locator.job-production-plan');
  plan.now = at(10);
  const quantity = store.create('jobs-locator.material-unit-of-measure-quantity', {
    quantity: 20,
    unitOfMeasure: store.create('jobs-locator.unit-of-measure', { name: 'Ton' }),
  });
  const ticket = store.create('jobs-locator.material-transaction', {
    status: 'accepted',
    transactionAt: at(0),
    cycleMinutes: 40,
    materialUnitOfMeasureQuantities: [quantity],
  });
  const shift = store.create('jobs-locator.tender-job-schedule-shift', {
    jobProductionPlan: plan,
    startAt: at(-60),
    trips: [store.create('jobs-locator.trip', { materialTransactions: [ticket] })],
  });
  expect(shift.canArriveAtReceivingPlanBy).toBeUndefined();

  shift.travelMinutesToReceivingPlan = 25;
  expect([
    shift.nextUnloadExpectedAt,
    shift.nextTransactionExpectedAt,
    shift.canArriveAtReceivingPlanBy,
  ]).toEqual([at(20), at(40), at(35)]);

  shift.timeCards = [store.create('jobs-locator.time-card', { startAt: at(-60), endAt: at(10) })];
  expect([shift.nextUnloadExpectedAt, shift.nextTransactionExpectedAt]).toEqual([undefined, undefined]);
});

test('a lookup that came to nothing lets the next one through, a fresh response is shared, and a truck without a way has no cost', async () => {
  const { store, demo } = await startServices();
  const rows = await store.query('jobs-locator.job-production-plan', {
    filter: { id: livePlanOf(demo.db).id },
    include: 'job-site,start-site,job-production-plan-material-types.material-site',
  });
  const [plan] = rows;
  if (!plan) throw new Error('No plan');
  const [from, to] = [
    { latitude: 41.8, longitude: -87.6 },
    { latitude: 41.9, longitude: -87.7 },
  ];
  const path = '/google/maps/directions';
  const asked = () => demo.requests.filter(({ address }) => address.includes(path)).length;

  const release = demo.faults.hold({ path });
  const left = plan.getDistanceTask.perform(from, to);
  await waitFor(() => expect(asked()).toBe(1));
  left.cancel();
  release();
  const [first, second] = await Promise.all([1, 2].map(() => plan.getDistanceTask.perform(from, to)));
  expect(first).toBeGreaterThan(5);
  expect(second).toBe(first);
  expect(asked()).toBe(2);
  expect(await plan.getDistanceTask.perform({ latitude: null, longitude: 3 }, to)).toBeNull();

  const source = store.create('jobs-locator.job-production-plan', {
    jobProductionPlanMaterialTypes: plan.jobProductionPlanMaterialTypes,
  });
  const shift = store.create('jobs-locator.tender-job-schedule-shift', { jobProductionPlan: source });
  shift.movementCost = 7;
  await shift.calculateMovementImpactTask.perform(plan);
  expect(shift.movementCost).toBeUndefined();
  expect(shift.travelMinutesToReceivingPlan).toBeUndefined();
});
