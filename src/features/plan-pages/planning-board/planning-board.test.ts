import { Router } from '@core/router/router';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row, Values } from '@demo/database/row';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { JobProductionPlanTemplatesLoader } from '@features/plans/templates/job-production-plan-templates-loader';
import { timeOf } from '@lib/dates/time-of-day';
import { IdleDetector } from '@platform/idle/idle-detector';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { CHICAGO, DENVER } from '@testing/zones';
import { Confirm } from '@ui/overlays/confirm';
import { assert, expect, test, vi } from 'vitest';
import { Board } from './board';
import { LineupDuplication } from './copies/lineup-duplication';
import type { Cargo } from './drops/cargo';
import { BoardScreen } from './plans/board-screen';
import type { BoardPlan } from './records/schedule';

const [THURSDAY, FRIDAY, MONDAY] = ['2031-06-05', '2031-06-06', '2031-06-09'];
const CHANGES = '/v1/job-production-plan-schedule-changes';

/** Opens a board of two days. The given plans are on the Thursday, and all on one lineup. */
async function startBoard(...values: Values[]) {
  const { app, demo, visit } = await startApp({ at: '/browse/branches/1/customers/1/job-sites' });
  const { db } = demo;

  const rows = values.map((own) => addPlan(db.get('job-sites', 1), { 'start-on': THURSDAY, ...own }));
  const lineupRow = db.add('lineups', {
    customer: 1,
    name: 'Paving',
    'start-at-min': db.calendar.at(THURSDAY, '06:00'),
    'start-at-max': db.calendar.at(THURSDAY, '16:00'),
  });
  for (const row of rows)
    db.add('lineup-job-production-plans', { lineup: lineupRow, 'job-production-plan': row });

  const boardScreen = app.use(Router).screenFor(`${CUSTOMER}.job-production-plans.schedule`, BoardScreen);
  boardScreen.setDateRange({ startOn: THURSDAY, endOn: FRIDAY });

  const board = new Board(app, {
    screen: boardScreen,
    organizationModelName: 'customer',
    organizationId: '1',
  });
  const { plans, lineups, moves, copies } = board;

  await Promise.all([plans.getPlansTask.wait(), lineups.loadAllLineupsTask.wait()]);

  const [card] = plans.filteredPlans;
  const [lineup] = lineups.lineupsByDay.get(THURSDAY) ?? [];
  assert(card && lineup);

  return {
    app,
    demo,
    visit,
    rows,
    board,
    plans,
    lineups,
    moves,
    copies,
    card,
    lineup,
    messages: () => flashTexts(app),
  };
}

test('a planner who returns to the board sees the plan and the lineup that colleagues have added meanwhile', async () => {
  const { app, demo } = await startApp({
    at: `/browse/branches/1/customers/1/job-production-plans/schedule?start-on=${THURSDAY}&end-on=${THURSDAY}`,
    prepare: ({ db }) =>
      void addPlan(db.get('job-sites', 1), { 'start-on': THURSDAY, 'job-name': 'Elm Court' }),
  });
  await screen.findByText(/Elm Court/);

  addPlan(demo.db.get('job-sites', 1), { 'start-on': THURSDAY, 'job-name': 'Oak Lane' });
  const start = { 'start-at-min': demo.db.calendar.at(THURSDAY, '06:00') };
  demo.db.add('lineups', { customer: 1, name: 'Curbs only', ...start });
  app.use(IdleDetector).returnCount += 1;
  await screen.findByText(/Oak Lane/);
  await screen.findByText(/Curbs only/);
});

test.each([
  { kind: 'with a start time', values: {}, path: CHANGES },
  { kind: 'without one', values: { 'start-time': null }, path: '/v1/job-production-plans' },
])('a plan $kind stays put when refused, and then moves', async ({ values, path }) => {
  const { app, demo, rows, moves, card, messages } = await startBoard(values);
  const fullPlan = () => app.use(Store).peek('job-production-plan', card.id);

  demo.faults.add({ method: path === CHANGES ? 'POST' : 'PATCH', path, status: 422, detail: 'No', times: 1 });
  await moves.movePlanTask.perform(card, FRIDAY);

  expect([fullPlan()?.startOn, moves.plansByDay.get(THURSDAY), messages()]).toEqual([
    THURSDAY,
    [card],
    ['No'],
  ]);

  await moves.movePlanTask.perform(card, FRIDAY);
  fullPlan()?.rollback();

  expect([rows[0]?.text('start-on'), card.startOn, fullPlan()?.startOn]).toEqual([FRIDAY, FRIDAY, FRIDAY]);
});

test('a plan without a start time takes its trucks and crew along, each to its own hour', async () => {
  const { demo, rows, moves, card, messages } = await startBoard({
    'start-time': null,
    'explicit-job-site-start-on': THURSDAY,
  });
  const { db } = demo;
  const times = {
    'start-at': db.calendar.at(THURSDAY, '07:00'),
    'end-at': db.calendar.at(THURSDAY, '15:00'),
  };
  const job = rows[0]?.one('zombie-job');
  const work = [
    db.add('job-schedule-shifts', { job, ...times }),
    db.add('labor-requirements', { 'job-production-plan': rows[0], 'resource-classification': 1, ...times }),
  ];
  const gone = db.add('job-schedule-shifts', { job, ...times, 'cancelled-at': db.calendar.now });

  await moves.movePlanTask.perform(card, FRIDAY);

  expect([card.startOn, rows[0]?.text('explicit-job-site-start-on')]).toEqual([FRIDAY, FRIDAY]);
  expect(work.map((row) => [row.text('start-at'), row.text('end-at')])).toEqual(
    work.map(() => [db.calendar.at(FRIDAY, '07:00'), db.calendar.at(FRIDAY, '15:00')]),
  );
  expect(gone.text('start-at')).toBe(times['start-at']);
  expect(messages()).toEqual([]);
});

test.each(['06:00', null])('drivers check in again for a plan that is put off (at %s)', async (start) => {
  const { app, demo, rows, moves, card, messages } = await startBoard({ 'start-time': start });
  vi.spyOn(app.use(NavHierarchy), 'today', 'get').mockReturnValue(THURSDAY);
  const { db } = demo;
  const job = rows[0]?.one('zombie-job');
  const addCheckIn = (driver: number) =>
    db.add('service-events', {
      kind: 'ready_to_work',
      'tender-job-schedule-shift': db.add('tender-job-schedule-shifts', {
        tender: db.add('broker-tenders', { job, buyer: 'Broker|1', seller: 'Trucker|1', status: 'accepted' }),
        'job-schedule-shift': db.add('job-schedule-shifts', {
          job,
          'start-at': db.calendar.at(THURSDAY, '06:00'),
        }),
        'seller-operations-contact': driver,
      }),
    });
  const [waiting, hauling, working, paid] = [addCheckIn(5), addCheckIn(6), addCheckIn(7), addCheckIn(8)];
  const trip = db.add('trips', { 'tender-job-schedule-shift': hauling.one('tender-job-schedule-shift') });
  db.add('material-transactions', { trip });
  const shift = working.one('tender-job-schedule-shift');
  db.add('service-events', { kind: 'work_start_at', 'tender-job-schedule-shift': shift });
  // It rains, and the foreman has allowed the minimum.
  db.add('time-card-pre-approvals', { 'tender-job-schedule-shift': paid.one('tender-job-schedule-shift') });

  await moves.movePlanTask.perform(card, FRIDAY);

  const nameOf = (event: Row) =>
    event.one('tender-job-schedule-shift.seller-operations-contact')?.text('name');
  expect(messages()).toEqual([
    expect.stringMatching(
      `still count on the new day:\n.*: ${[hauling, working, paid].map(nameOf).join(', ')}$`,
    ),
    expect.stringMatching(/had checked in already:\n.*: Dale Kowalczyk$/),
  ]);
  expect([waiting, hauling, working, paid].filter(({ id }) => db.find('service-events', id))).toEqual([
    hauling,
    working,
    paid,
  ]);
});

test('a plan that is moved to another day leaves its lineup', async () => {
  const { moves, plans, card, lineup } = await startBoard({}, {});

  await moves.movePlanTask.perform(card, FRIDAY);

  expect(lineup.lineupJobProductionPlanPlanIds).toEqual(
    plans.filteredPlans.filter((plan) => plan !== card).map(({ id }) => id),
  );
});

test("a card gives its quantity in the plan's unit, or in tons where it cannot be worked out", async () => {
  const { demo, rows, plans, card } = await startBoard({});
  const quantityIn = async (abbreviation: string) => {
    const [unit] = demo.db.where('unit-of-measures', { abbreviation });
    rows[0]?.one('job-production-plan-display-unit-of-measures')?.set({ 'unit-of-measure': unit });
    rows[0]?.one('job-production-plan-material-types.material-type')?.set({ 'lbs-per-cubic-foot': 100 });

    plans.getPlansTask.reload();
    await plans.getPlansTask.wait();
    return card.plannedQuantity;
  };

  expect([await quantityIn('cy'), await quantityIn('sy')]).toEqual(['578 cy', '780 tons']);
});

test('a bulk move goes on past a refusal, counts it, and shows more days without taking in their plans', async () => {
  const { demo, rows, board, plans, messages } = await startBoard(
    { 'is-schedule-locked': true },
    { 'start-on': FRIDAY },
    { status: 'complete' },
    { 'start-on': MONDAY },
  );
  const { bulkMove } = board;

  bulkMove.setUp();
  bulkMove.toggle();
  expect(bulkMove.bulkMovePlans.map(({ startOn }) => startOn)).toEqual([FRIDAY]);
  bulkMove.sourceDays = { startOn: THURSDAY, endOn: FRIDAY };
  expect(plans.dateRange.endOn).toBe(MONDAY);

  plans.getPlansTask.reload();
  await plans.getPlansTask.wait();
  await bulkMove.confirmMoveTask.perform();

  expect(rows.map((row) => row.text('start-on'))).toEqual([THURSDAY, MONDAY, THURSDAY, MONDAY]);
  const changes = demo.db.where('job-production-plan-schedule-changes', { 'skip-persistence': false });
  expect(changes.map((row) => row.get('offset-seconds'))).toEqual([259_200]);
  expect(messages()).toEqual([
    "The plan's schedule is locked.",
    `1 of 2 plans could not be moved: ${rows[0]?.text('job-name') ?? ''}`,
  ]);
});

test("a bulk move begins with today's plans, also new ones, and takes those of other days once these are chosen", async () => {
  const { app, demo, rows, board, plans } = await startBoard({}, { 'start-on': FRIDAY });
  vi.spyOn(app.use(NavHierarchy), 'today', 'get').mockReturnValue(FRIDAY);

  const { bulkMove } = board;
  const movingIds = () => bulkMove.bulkMovePlans.map(({ plan }) => plan.id);
  const added = addPlan(demo.db.get('job-sites', 1), { 'start-on': FRIDAY });
  bulkMove.toggle();
  expect(movingIds()).toEqual([rows[1]?.id]);
  await plans.getPlansTask.wait();
  expect(new Set(movingIds())).toEqual(new Set([rows[1]?.id, added.id]));
  bulkMove.sourceDays = { startOn: THURSDAY, endOn: THURSDAY };
  expect(movingIds()).toEqual([rows[0]?.id]);
});

test('all plans of a day are moved only once all of them have been loaded', async () => {
  const { demo, user } = await startApp({
    at: `/browse/branches/1/customers/1/job-production-plans/schedule?start-on=${THURSDAY}&end-on=${THURSDAY}`,
    prepare(server) {
      server.pageCap = { rows: 25 };
      server.faults.add({ path: /page\[offset\]=24/, status: 422 });
      for (let number = 0; number < 30; number++)
        addPlan(server.db.get('job-sites', 1), { 'start-on': THURSDAY });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Move All' }));
  const retry = await screen.findByRole('button', { name: 'Try again' });
  expect(screen.getByRole('button', { name: 'Move 25 Plans' })).toBeDisabled();

  demo.faults.clear();
  await user.click(retry);
  await waitFor(() => expect(screen.getByRole('button', { name: 'Move 30 Plans' })).toBeEnabled());
});

test('plans that were put off together return without the plans of the other day', async () => {
  const { rows, board } = await startBoard(
    { 'start-time': '06:00' },
    { 'start-on': FRIDAY, 'start-time': '07:00' },
  );
  const { bulkMove } = board;
  const days = () => rows.map((row) => row.text('start-on'));
  bulkMove.toggle();
  await bulkMove.confirmMoveTask.perform();
  expect(days()).toEqual([FRIDAY, FRIDAY]);

  bulkMove.toggle();
  bulkMove.sourceDays = { startOn: FRIDAY, endOn: FRIDAY };
  bulkMove.movePlanByDays = -1;
  await bulkMove.confirmMoveTask.perform();
  expect(days()).toEqual([THURSDAY, FRIDAY]);
});

test('a bulk move leaves out what colleagues have moved or ended, also while it is under way', async () => {
  const { demo, rows, board, messages } = await startBoard(
    { 'start-time': '06:00' },
    { 'start-time': '07:00' },
    { 'start-time': '08:00' },
    { 'start-time': '09:00' },
  );
  board.bulkMove.toggle();
  rows[1]?.set({ 'start-on': FRIDAY });
  rows[2]?.set({ status: 'complete' });
  const release = demo.faults.hold({ method: 'POST', path: CHANGES, times: 1 });

  board.bulkMove.confirmMoveTask.start();
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain(CHANGES));
  rows[3]?.set({ 'start-on': MONDAY });
  release();

  await waitFor(() =>
    expect(messages()).toEqual([
      '3 of 4 plans left out: 1 now on Jun 6, 1 now complete, 1 now on Jun 9.',
      'Move successful',
    ]),
  );
  expect(rows.map((row) => row.text('start-on'))).toEqual([FRIDAY, FRIDAY, THURSDAY, MONDAY]);
});

test('a plan that has been hauled is left by a bulk move, and asks before it is dragged', async () => {
  const { app, demo, rows, board, moves, card } = await startBoard(
    { 'start-time': '06:00' },
    { 'start-time': '07:00' },
  );
  const { bulkMove, plans } = board;
  const ticket = demo.db.add('material-transactions', { 'job-production-plan': rows[0], status: 'accepted' });
  demo.db.add('material-unit-of-measure-quantities', {
    'material-transaction': ticket,
    'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Ton' })[0],
    quantity: 20,
  });
  plans.getPlansTask.reload();
  await plans.getPlansTask.wait();
  expect(card.deliveredQuantity).toBe('20 tons');

  bulkMove.toggle();
  expect(bulkMove.bulkMovePlans.map(({ plan }) => plan.id)).toEqual([rows[1]?.id]);
  bulkMove.toggleExcluded(card);
  expect(bulkMove.hauledPlans).toEqual([card]);
  bulkMove.close();

  const run = moves.movePlanTask.perform(card, FRIDAY);
  await waitFor(() =>
    expect(app.use(Confirm).current?.message).toMatch(
      / moves to Friday, Jun 6, with 20 tons and any hours so far\. To end the day early instead, .* for the remaining tons/,
    ),
  );
  app.use(Confirm).current?.answer(false);
  await run;
  expect(rows[0]?.text('start-on')).toBe(THURSDAY);
});

test.each([
  ['other days', { endOn: MONDAY }],
  ['only some jobs', { jobNameOrNumber: 'Elm' }],
])('a plan that a colleague has moved away leaves the board, also if it now shows %s', async (_, shown) => {
  const elm = { 'job-name': 'Elm Street' };
  const { board, rows, plans, card } = await startBoard(
    { ...elm, 'start-time': '06:00' },
    { ...elm, 'start-time': '07:00' },
  );
  rows[0]?.set({ 'start-on': '2031-08-01' });

  Object.assign(board.screen, shown);
  plans.getPlansTask.reload();
  await plans.getPlansTask.wait();
  expect(plans.filteredPlans).not.toContain(card);
  expect(plans.filteredPlans).toHaveLength(1);
});

test.each([
  ['moved', { 'start-on': MONDAY }, 'on Jun 9'],
  ['approved', { status: 'approved' }, 'approved'],
  ['cancelled', { status: 'cancelled' }, 'cancelled'],
])('a drag leaves a plan that a colleague has just %s', async (_, change, state) => {
  const { demo, rows, moves, card, messages } = await startBoard({ 'start-time': '06:00' });
  rows[0]?.set(change);

  await moves.movePlanTask.perform(card, FRIDAY);
  expect(demo.requests.filter(({ address }) => address.startsWith(CHANGES))).toEqual([]);
  expect(messages()).toEqual([`The plan is now ${state}. Nothing was changed.`]);
  expect(moves.plansByDay.get(FRIDAY)).toBeUndefined();
});

test('whoever is booked on the new day stays on the crew and is named, dragged or with all others; so a plan can come back', async () => {
  const { demo, rows, board, moves, card, messages } = await startBoard(
    { 'start-time': '06:00' },
    { 'start-time': '07:00' },
  );
  const laborer = demo.db.get('laborers', 1);
  const elsewhere = addPlan(demo.db.get('job-sites', 1), { 'start-on': FRIDAY, 'start-time': '06:00' });
  const [place] = [rows[0], elsewhere].map((plan) => plan && addToCrew(plan, laborer));
  place?.set({ 'resource-classification': 1 });
  const state = () => ({ days: rows.map((row) => row.text('start-on')), holder: place?.one('resource') });

  // The dry run succeeds, and the change after it is refused.
  demo.faults.add({ method: 'POST', path: CHANGES, status: 422, detail: 'No', after: 1, times: 1 });
  await moves.movePlanTask.perform(card, FRIDAY);
  expect([place?.flag('is-validating-overlapping'), messages()]).toEqual([true, ['No']]);

  await moves.movePlanTask.perform(card, FRIDAY);
  expect(state()).toEqual({ days: [FRIDAY, THURSDAY], holder: laborer });
  await moves.movePlanTask.perform(card, THURSDAY);
  expect(state()).toEqual({ days: [THURSDAY, THURSDAY], holder: laborer });
  place?.set({ 'is-validating-overlapping': true });

  board.bulkMove.toggle();
  await board.bulkMove.confirmMoveTask.perform();
  expect(state()).toEqual({ days: [FRIDAY, FRIDAY], holder: laborer });

  const notice = expect.stringMatching(
    new RegExp(`away at the new time:\\n.+: ${laborer.text('nickname')}$`),
  );
  expect(messages()).toEqual(['No', notice, 'Move successful', notice]);
});

test('whoever is booked on the next day, too, is named again when a plan is put off a second time', async () => {
  const { demo, rows, moves, card, messages } = await startBoard({ 'start-time': '06:00' });
  const { db } = demo;
  const laborer = db.get('laborers', 1);
  assert(rows[0]);
  const place = addToCrew(rows[0], laborer).set({ 'resource-classification': 1 });
  for (const day of [FRIDAY, MONDAY])
    addToCrew(addPlan(db.get('job-sites', 1), { 'start-on': day, 'start-time': '06:00' }), laborer);

  await moves.movePlanTask.perform(card, FRIDAY);
  await moves.movePlanTask.perform(card, MONDAY);

  const notice = expect.stringMatching(
    new RegExp(`away at the new time:\\n.+: ${laborer.text('nickname')}$`),
  );
  expect(messages()).toEqual([notice, notice]);
  expect([rows[0].text('start-on'), place.one('resource')]).toEqual([MONDAY, laborer]);

  // Nobody is booked on that day, so nobody is named.
  await moves.movePlanTask.perform(card, THURSDAY);
  expect(messages()).toHaveLength(2);
});

test('a row of plans with one crew takes it along, the foremost first', async () => {
  const { demo, rows, board, messages } = await startBoard({ 'start-on': FRIDAY }, { 'start-on': THURSDAY });
  const laborer = demo.db.get('laborers', 1);
  const places = rows.map((plan) => addToCrew(plan, laborer));

  board.bulkMove.toggle();
  board.bulkMove.sourceDays = { startOn: THURSDAY, endOn: FRIDAY };
  await board.bulkMove.confirmMoveTask.perform();

  expect(rows.map((row) => row.text('start-on'))).toEqual([MONDAY, FRIDAY]);
  expect(places.map((place) => place.one('resource'))).toEqual([laborer, laborer]);
  expect(messages()).toEqual(['Move successful']);
});

test('a lineup is copied without the plans that were given up, and is "Done" only when all was saved', async () => {
  const { demo, lineups, copies, lineup, messages } = await startBoard({}, { status: 'scrapped' });

  demo.faults.add({
    method: 'POST',
    path: '/v1/lineup-job-production-plans',
    status: 422,
    detail: 'No',
    times: 1,
  });
  await copies.duplicateLineupWithPlansTask.perform(lineup, FRIDAY);
  expect(messages()).toEqual(['No']);

  demo.faults.add({ method: 'POST', path: '/v1/lineups', status: 422, detail: 'Closed', times: 1 });
  await copies.duplicateLineupWithPlansTask.perform(lineup, MONDAY);
  expect(messages()).toEqual(['No', 'Closed']);

  await copies.duplicateLineupWithPlansTask.perform(lineup, MONDAY);
  expect(messages()).toEqual(['No', 'Closed', 'Done']);
  expect(lineups.lineupsByDay.get(MONDAY)?.map((copy) => copy.lineupJobProductionPlans.length)).toEqual([1]);
});

test('a lineup is copied with a plan whose copy got no response, and one that a colleague has added to it', async () => {
  const { demo, lineups, copies, lineup, messages } = await startBoard({}, {});
  const path = '/v1/job-production-plan-duplications';
  demo.faults.add({ method: 'POST', path, drop: 'response', times: 1 });
  const added = addPlan(demo.db.get('job-sites', 1), { 'start-on': THURSDAY });
  demo.db.add('lineup-job-production-plans', { lineup: lineup.id, 'job-production-plan': added });

  await copies.duplicateLineupWithPlansTask.perform(lineup, MONDAY);
  expect(messages()).toEqual(['Done']);
  expect(lineups.lineupsByDay.get(MONDAY)?.map((copy) => copy.lineupJobProductionPlans.length)).toEqual([3]);
});

test('work that starts after midnight is copied with its night, and leaves that for a lineup of its own day', async () => {
  const { demo, visit, rows, copies, lineups, lineup } = await startBoard(
    { 'start-time': '21:00' },
    { 'start-on': FRIDAY, 'start-time': '01:00' },
  );
  await visit(
    `/browse/branches/1/customers/1/job-production-plans/schedule?start-on=${THURSDAY}&end-on=${FRIDAY}`,
  );
  await screen.findByText('On a lineup of the night before');

  await copies.duplicateLineupWithPlansTask.perform(lineup, MONDAY);
  const copied = demo.db.all('job-production-plan-duplications').map((row) => row.text('start-on'));
  expect(copied.toSorted()).toEqual([MONDAY, '2031-06-10']);

  const fridays = demo.db.add('lineups', {
    customer: 1,
    'start-at-min': demo.db.calendar.at(FRIDAY, '06:00'),
    'start-at-max': demo.db.calendar.at(FRIDAY, '16:00'),
  });
  await lineups.loadDayTask.perform(FRIDAY);
  const [target] = lineups.lineupsByDay.get(FRIDAY) ?? [];
  assert(target && rows[1]);
  await lineups.onDropLineupTask.perform(target, [rows[1].id]);

  expect(lineup.lineupJobProductionPlanPlanIds).toEqual([rows[0]?.id]);
  expect(fridays.many('lineup-job-production-plans')).toHaveLength(1);
});

test('work that starts after midnight can be put on the lineup of its night, and then leaves that of its own day', async () => {
  const { demo, rows, board, plans, lineups } = await startBoard({
    'start-on': FRIDAY,
    'start-time': '01:00',
  });
  const { db } = demo;
  const addLineup = (min: string, max: string) =>
    db.add('lineups', { customer: 1, name: 'Night', 'start-at-min': min, 'start-at-max': max });
  const night = addLineup(db.calendar.at(THURSDAY, '15:00'), db.calendar.at(FRIDAY, '03:59'));
  const ofFriday = addLineup(db.calendar.at(FRIDAY, '04:00'), db.calendar.at(FRIDAY, '14:59'));
  rows[0]?.one('lineup-job-production-plan')?.set({ lineup: ofFriday });
  await lineups.loadDayTask.perform(THURSDAY);
  const target = lineups.lineupsByDay.get(THURSDAY)?.find(({ id }) => id === night.id);
  const [plan] = plans.filteredPlans;
  assert(plan && target);

  const labelsOn = () => {
    const { drops } = board;
    const cargo: Cargo = { kind: 'plan', plan };
    return [...drops.onLineupHeading(cargo, target), ...drops.onLineup(cargo, target)].map(
      ({ label }) => label,
    );
  };
  expect(labelsOn()).toEqual(['Place on Night']);

  await lineups.onDropLineupTask.perform(target, [plan.id]);
  expect(rows[0]?.many('lineup-job-production-plan').map((row) => row.one('lineup'))).toEqual([night]);
  expect(labelsOn()).toEqual(['Stays on Night']);
});

test.each([
  ['that is refused there stays with its own', { status: 422 }, false],
  ['whose response is lost has its own there, too', { drop: 'response' }, true],
] as const)('plans bring their shifts along to another lineup, and one %s', async (_case, fault, arrives) => {
  const { demo, rows, lineups, messages } = await startBoard({ 'job-name': 'Elm Court' }, {});
  const { db } = demo;
  const [former] = rows.flatMap((row) => row.many('lineup-job-production-plan.lineup'));
  const linedUp = rows.map((row) =>
    db.add('lineup-job-schedule-shifts', {
      lineup: former,
      'job-schedule-shift': db.add('job-schedule-shifts', { job: row.one('zombie-job') }),
    }),
  );
  const next = db.add('lineups', {
    customer: 1,
    'start-at-min': db.calendar.at(THURSDAY, '06:00'),
    'start-at-max': db.calendar.at(THURSDAY, '16:00'),
  });
  await lineups.loadDayTask.perform(THURSDAY);
  const target = lineups.lineupsByDay.get(THURSDAY)?.find(({ id }) => id === next.id);
  assert(target);

  demo.faults.add({ method: 'POST', path: 'lineup-job-production-plans', ...fault, times: 1 });
  await lineups.onDropLineupTask.perform(
    target,
    rows.map(({ id }) => id),
  );
  const expected = [arrives ? next.id : former?.id, next.id];
  await waitFor(() => expect(linedUp.map((row) => row.one('lineup')?.id)).toEqual(expected));
  expect(rows.map((row) => row.one('lineup-job-production-plan.lineup')?.id)).toEqual(expected);

  linedUp[0]?.set({ lineup: former });
  demo.faults.add({ path: /lineups\?.*filter\[id\]/, status: 403, times: 1 });
  await expect(lineups.onDropLineupTask.perform(target, [rows[0]?.id ?? ''])).rejects.toBeDefined();
  await waitFor(() => expect(linedUp[0]?.one('lineup')).toBe(next));

  linedUp[0]?.set({ lineup: former });
  demo.faults.add({ method: 'PATCH', path: '/v1/lineup-job-schedule-shifts', status: 422 });
  await lineups.onDropLineupTask.perform(target, [rows[0]?.id ?? '']);
  await waitFor(() => expect(messages().at(-1)).toMatch(/stay on the former lineup.*\n.*Elm Court/));
});

test('a plan that is dropped on a lineup that a colleague has deleted stays where it was, and the lineup leaves the board', async () => {
  const { demo, rows, lineups, messages } = await startBoard({});
  const { db } = demo;
  const next = db.add('lineups', {
    customer: 1,
    'start-at-min': db.calendar.at(THURSDAY, '06:00'),
    'start-at-max': db.calendar.at(THURSDAY, '16:00'),
  });
  await lineups.loadDayTask.perform(THURSDAY);
  const target = lineups.lineupsByDay.get(THURSDAY)?.find(({ id }) => id === next.id);
  assert(target);
  const placement = rows[0]?.one('lineup-job-production-plan');

  next.remove();
  await lineups.onDropLineupTask.perform(target, [rows[0]?.id ?? '']);
  expect(messages()).toEqual(['The lineup is now deleted. Nothing was changed.']);
  expect(rows[0]?.one('lineup-job-production-plan')).toBe(placement);
  expect(lineups.lineupsByDay.get(THURSDAY)).not.toContain(target);
});

test('of several plans that are copied, only the one that was refused stays selected', async () => {
  const { demo, plans, copies } = await startBoard({}, {}, {});
  const [refused, ...copied] = plans.filteredPlans;
  for (const plan of plans.filteredPlans) plans.toggleSelected(plan);

  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-duplications', status: 422, times: 1 });
  const made = await copies.duplicateMultiPlansToDayTask.perform(
    plans.filteredPlans.map(({ id }) => id),
    FRIDAY,
  );

  expect(made).toHaveLength(copied.length);
  expect(plans.selectedPlansForBulkChange).toEqual([refused]);
});

test('of a copy to several days, only the day that was refused is offered again, and missing plans are named', async () => {
  const { app, demo, board, lineup } = await startBoard({ 'job-name': 'Elm Court' }, {});
  const calls: unknown[] = [];
  const duplication = new LineupDuplication(app, {
    lineup,
    board,
    afterSave: () => calls.push('saved'),
    onRefused: (days) => calls.push(days),
  });

  demo.faults.add({ method: 'POST', path: '/v1/lineups', status: 422, detail: 'No', times: 1 });
  await duplication.duplicateLineupWithPlansTask.perform([FRIDAY, MONDAY]);

  expect(calls).toEqual([[FRIDAY]]);
  expect(demo.db.all('lineups').at(-1)?.many('lineup-job-production-plans.job-production-plan')).toHaveLength(
    2,
  );

  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-duplications', status: 422, times: 1 });
  await duplication.duplicateLineupWithPlansTask.perform([MONDAY]);
  const [copy] = duplication.failedCopies;
  expect(copy?.duplicationServerErrors.map(({ detail }) => detail)).toEqual(['Not copied: Elm Court.']);
});

test.each([
  {
    work: 'day and night work',
    plans: [{ 'start-time': '07:00' }, { 'start-time': '20:00' }, { 'start-time': '01:00' }],
    starts: ['04:00', '15:00', '15:00'],
  },
  {
    work: 'an afternoon in Denver, which is night work on the branch’s clock',
    plans: [{ 'start-time': '14:30', 'time-zone-id': DENVER }],
    starts: ['15:00'],
  },
])('copies of $work get the lineups on which dispatchers look for them', async ({ plans, starts }) => {
  const { demo, copies, rows } = await startBoard(...plans);
  const before = demo.db.all('lineups').length;
  await copies.onDropDuplicateAndAddToLineupTask.perform(
    null,
    rows.map(({ id }) => id),
    FRIDAY,
  );

  expect(
    demo.db
      .all('lineups')
      .slice(before)
      .map((lineup) => timeOf(lineup.text('start-at-min'), CHICAGO))
      .toSorted(),
  ).toEqual(starts);
});

test.each([
  ['20:00', {}, FRIDAY],
  ['01:00', {}, '2031-06-07'],
  ['01:00', { 'is-template': true, 'start-on': null }, '2031-06-07'],
])("a copy that starts at %s on Friday's night lineup (%j) is on %s", async (time, values, day) => {
  const { app, demo, plans, lineups, copies } = await startBoard({});
  const source = addPlan(demo.db.get('job-sites', 1), {
    'start-on': THURSDAY,
    'start-time': time,
    ...values,
  });
  demo.db.add('lineups', {
    customer: 1,
    'start-at-min': demo.db.calendar.at(FRIDAY, '15:00'),
    'start-at-max': demo.db.calendar.at('2031-06-07', '03:59'),
  });
  await lineups.loadDayTask.perform(FRIDAY);
  await spawn(app, () => plans.loadByIds([source.id]));
  await app.use(JobProductionPlanTemplatesLoader).reload('customer', '1');

  const [night] = lineups.lineupsByDay.get(FRIDAY) ?? [];
  assert(night);
  await copies.onDropDuplicateAndAddToLineupTask.perform(night, [source.id], FRIDAY);

  expect(demo.db.all('job-production-plans').at(-1)?.text('start-on')).toBe(day);
});

test('copies get a new lineup, and a plan placed on another lineup leaves its first', async () => {
  const { lineups, copies, card, lineup } = await startBoard({});

  await copies.onDropDuplicateAndAddToLineupTask.perform(null, [card.id], THURSDAY);
  const added = lineups.lineupsByDay.get(THURSDAY)?.find((other) => other !== lineup);
  assert(added);
  await lineups.onDropLineupTask.perform(added, [card.id]);

  expect(lineup.lineupJobProductionPlanPlanIds).toEqual([]);
  expect(added.lineupJobProductionPlanPlanIds).toEqual([expect.any(String), card.id]);
});

test.each<{ work: string; held: string; begin: (board: Board, lineup: ListedLineup) => void }>([
  {
    work: 'a lineup is copied with its plans',
    held: '/v1/lineups',
    begin: ({ copies }, lineup) => copies.duplicateLineupWithPlansTask.start(lineup, FRIDAY),
  },
  {
    work: 'plans are copied onto a new lineup',
    held: '/v1/job-production-plan-duplications',
    begin: ({ copies }, lineup) =>
      copies.onDropDuplicateAndAddToLineupTask.start(null, lineup.lineupJobProductionPlanPlanIds, FRIDAY),
  },
  {
    work: 'plans are placed on a lineup again',
    held: '/v1/lineup-job-production-plans',
    begin: ({ lineups }, lineup) =>
      lineups.onDropLineupTask.start(lineup, lineup.lineupJobProductionPlanPlanIds),
  },
])('$work although the board is left meanwhile', async ({ held, begin }) => {
  const { demo, board, lineup } = await startBoard({}, {});

  const release = demo.faults.hold({ method: 'POST', path: held });
  const isUnderWay = () =>
    demo.requests.some(({ method, address }) => method === 'POST' && address.startsWith(held));
  begin(board, lineup);
  await waitFor(() => expect(isUnderWay()).toBe(true));
  board.destroy();
  release();

  const placed = () => demo.db.all('lineups').at(-1)?.many('lineup-job-production-plans').length;
  const sent = () =>
    demo.requests.filter(
      ({ method, address }) => method === 'POST' && address.startsWith('/v1/lineup-job-production-plans'),
    ).length;
  await waitFor(() => expect([placed(), sent()]).toEqual([2, 2]));
});

test.each<{ work: string; held: string; begin: (board: Board, card: BoardPlan) => void; endsOn: string[] }>([
  {
    work: 'a plan reaches the day onto which it was dragged',
    held: '/v1/job-production-plans/',
    begin: ({ moves }, card) => moves.movePlanTask.start(card, FRIDAY),
    endsOn: [FRIDAY, THURSDAY],
  },
  {
    work: 'all plans of a bulk move follow the first',
    held: CHANGES,
    begin({ bulkMove }) {
      bulkMove.toggle();
      bulkMove.confirmMoveTask.start();
    },
    endsOn: [FRIDAY, FRIDAY],
  },
])('$work although the board is left meanwhile', async ({ held, begin, endsOn }) => {
  const { demo, rows, board, card } = await startBoard({ 'start-time': '06:00' }, { 'start-time': '07:00' });

  const release = demo.faults.hold({ path: held });
  begin(board, card);
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain(held));
  board.destroy();
  release();

  await waitFor(() => expect(rows.map((row) => row.text('start-on'))).toEqual(endsOn));
});

test('copies whose cards cannot be loaded count as made, so that no other try makes twins', async () => {
  const { demo, copies, card, messages } = await startBoard({});
  const countBefore = demo.db.all('job-production-plans').length;

  demo.faults.add({ method: 'GET', path: '/v1/job-production-plans', drop: true });
  expect(await copies.duplicateMultiPlanTask.perform(card.id, [FRIDAY])).toEqual([]);

  expect(demo.db.all('job-production-plans')).toHaveLength(countBefore + 1);
  expect(messages().join()).toContain('Duplicated to 1 day');
});

test('a card that is reloaded shows that its plan has been abandoned', async () => {
  const { demo, rows, moves, card } = await startBoard({});

  rows[0]?.set({ status: 'abandoned' });
  await moves.afterChangeTask.perform(card);

  // Only the real server leaves out abandoned plans, so this checks the request.
  const reload = demo.requests.findLast(({ address }) => address.startsWith('/v1/job-production-plans?'));
  expect(decodeURIComponent(reload?.address ?? '')).toMatch(/filter\[status\]=[^&]*abandoned/);
  expect(card.status).toBe('abandoned');
});

test('a plain drop never copies a single plan, nor a selection or a lineup onto its own day', async () => {
  const { board, plans, lineup } = await startBoard(
    { 'start-time': '06:00' },
    { status: 'complete', 'start-time': '07:00' },
  );
  const [open, complete] = plans.filteredPlans;
  assert(open && complete);

  const cargoes: Cargo[] = [
    { kind: 'plan', plan: open },
    { kind: 'plan', plan: complete },
    { kind: 'selection', plans: [open, complete] },
    { kind: 'lineup', lineup },
  ];
  const plainDropsOn = (day: string) =>
    cargoes.map(
      (cargo) => board.drops.onDay(cargo, day).find(({ perform, shortcut }) => perform && !shortcut)?.label,
    );

  expect(plainDropsOn(THURSDAY).filter(Boolean)).toEqual([]);
  expect(plainDropsOn(FRIDAY)).toEqual([
    'Move to Friday, Jun 6',
    undefined,
    'Copy to Friday, Jun 6',
    'Copy to Friday, Jun 6',
  ]);
});

test("plans and templates of one customer never land on another customer's lineup", async () => {
  const { app, demo, board, lineups, card } = await startBoard({});
  const { db } = demo;
  const template = addPlan(db.get('job-sites', 1), { 'is-template': true });
  await app.use(JobProductionPlanTemplatesLoader).reload('customer', '1');

  const dropsOnLineupOf = async (customer: number, day: string) => {
    const row = db.add('lineups', {
      customer,
      name: 'Day Crews',
      'start-at-min': db.calendar.at(day, '06:00'),
      'start-at-max': db.calendar.at(day, '16:00'),
    });
    await spawn(app, () => lineups.loadByIds([row.id]));
    const lineup = lineups.lineupsByDay.get(day)?.find(({ id }) => id === row.id);
    assert(lineup);

    const cargoes: Cargo[] = [
      { kind: 'plan', plan: card },
      { kind: 'templates', ids: [template.id] },
    ];
    return cargoes
      .flatMap((cargo) => [
        ...board.drops.onLineup(cargo, lineup),
        ...board.drops.onLineupHeading(cargo, lineup),
      ])
      .map(({ label }) => label);
  };

  expect(await dropsOnLineupOf(1, THURSDAY)).toEqual([
    'Place on Day Crews',
    'Copy onto Day Crews on Thursday, Jun 5',
  ]);
  expect(await dropsOnLineupOf(1, FRIDAY)).toHaveLength(2);
  expect(await dropsOnLineupOf(2, THURSDAY)).toEqual([]);
  expect(await dropsOnLineupOf(2, FRIDAY)).toEqual([]);
});

test('resetting the filters of the board keeps its days', async () => {
  const { board } = await startBoard({});
  board.screen.selectedPlannerIds = '3';

  board.screen.reset();

  expect(board.screen.selectedPlannerIds).toBe('');
  expect([board.screen.startOn, board.screen.endOn]).toEqual([THURSDAY, FRIDAY]);
});
