import { Store } from '@data/store/store';
import { CREW_PLAN } from '@features/crews/crew-plans/crew-plan-filters';
import { PLAN_INCLUDES } from '@features/crews/crew-plans/plan-includes';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { FRIDAY, startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { AUCKLAND } from '@testing/zones';
import { assert, expect, onTestFinished, test, vi } from 'vitest';
import { CrewBoard } from '../board';

test('no plan counts as unassigned while the crews are still on their way', async () => {
  const { board, demo, planOn } = await startCrewBoard();
  planOn(FRIDAY);
  const release = demo.faults.hold({ path: '/v1/labor-requirements' });
  board.setUp();
  await board.plans.fetchPlansTask.wait();
  await board.rows.fetchCrewsTask.wait();
  expect(board.cells.unassignedOn(THURSDAY)).toEqual([]);

  release();
  await waitFor(() => expect(board.cells.unassignedOn(FRIDAY)).toHaveLength(1));
  expect(board.cells.unassignedOn(THURSDAY)).toEqual([]);
});

test('a place that a colleague has taken off, and a person who has left, go with a reload', async () => {
  const { board, start, ann, bob, planRow, requirement, place, cell, rowOf } = await startCrewBoard();
  place(planRow, bob);
  await start();
  expect([cell(ann, THURSDAY), cell(bob, THURSDAY)]).toEqual([['Elm Court'], ['Elm Court']]);

  requirement.remove();
  bob.remove();
  board.reload();

  await waitFor(() => expect(cell(ann, THURSDAY)).toEqual([]));
  await waitFor(() => expect(() => rowOf(bob)).toThrow());
});

test('a foreman who has become inactive has no row after a reload', async () => {
  const { board, start, bob, rowOf } = await startCrewBoard();
  await start();
  expect(rowOf(bob).nickname).toBe('Bob');

  bob.set({ 'is-active': false });
  board.reload();
  await waitFor(() => expect(() => rowOf(bob)).toThrow());
});

test('places that the crew calendar had loaded, and a colleague has removed since, are not on the board', async () => {
  const { app, db, board, start, ann, bob, planRow, requirement, place, cell } = await startCrewBoard();
  place(planRow, bob);
  const raker = db.add('labor-classifications', { name: 'Raker' });
  const open = [place(planRow, null), place(planRow, null, { 'resource-classification': raker })];
  await app.use(Store).query(CREW_PLAN, { filter: { customer: '1' }, include: PLAN_INCLUDES.join(',') });
  for (const row of [requirement, ...open]) row.remove();

  await start();
  expect([cell(ann, THURSDAY), cell(bob, THURSDAY)]).toEqual([[], ['Elm Court']]);
  await waitFor(() => expect(board.cells.unassignedOn(THURSDAY)).toEqual([]));

  board.requirements.isShowingOverRequested = true;
  await waitFor(() => expect(board.pressure.overRequestedOn(THURSDAY)).toEqual([]));
});

test('a reload counts again how many people a day lacks', async () => {
  const { db, board, start, planRow, place } = await startCrewBoard();
  const raker = db.add('labor-classifications', { name: 'Raker' });
  const askForOne = () => place(planRow, null, { 'resource-classification': raker });
  const missing = () => board.pressure.overRequestedOn(THURSDAY).map(({ missingCount }) => missingCount);
  askForOne();
  await start();
  board.requirements.isShowingOverRequested = true;
  await waitFor(() => expect(missing()).toEqual([1]));

  askForOne();
  board.reload();
  await waitFor(() => expect(missing()).toEqual([2]));
});

test('a machine that the branch lends is not counted as missing', async () => {
  const { db, board, start, planRow } = await startCrewBoard();
  const kind = db.add('equipment-classifications', { name: 'Night Paver' });
  db.add('equipments', { organization: 'Broker|1', 'equipment-classification': kind });
  for (let count = 0; count < 2; count += 1)
    db.add('equipment-requirements', { 'job-production-plan': planRow, 'resource-classification': kind });
  board.screen.crewType = 'equipment';
  await start();

  board.requirements.isShowingOverRequested = true;
  await waitFor(() => expect(board.pressure.overRequestedOn(THURSDAY)).toMatchObject([{ missingCount: 1 }]));
});

test('other days are loaded in full, and only the same ones for their changes', async () => {
  const { board, demo, start, place, planOn, bob, cell } = await startCrewBoard();
  await start();

  const filters = () =>
    demo.requests
      .map(({ address }) => decodeURIComponent(address))
      .filter((address) => address.startsWith('/v1/labor-requirements') && address.includes('has_resource'));
  expect(filters().at(-1)).not.toContain('updated_at_min');

  await board.requirements.fetchAssignedRequirementsTask.perform();
  expect(filters().at(-1)).toContain('updated_at_min');

  place(planOn('2031-07-01', { 'job-name': 'Later' }), bob, { 'updated-at': '2030-01-01T00:00:00Z' });
  board.screen.changeParam('startOn', '2031-07-01');
  board.screen.changeParam('endOn', '2031-07-03');
  await waitFor(() => expect(cell(bob, '2031-07-01')).toEqual(['Later']));
});

test('other customers bring what their days ask for, although those days were loaded for the first ones', async () => {
  const { app, board, demo } = await startCrewBoard();
  const { screen } = board;
  screen.addCustomers(['1']);
  const branchBoard = new CrewBoard(app, { screen, customerId: undefined });
  branchBoard.setUp();
  branchBoard.requirements.isShowingOverRequested = true;

  const asked = (customers: string) =>
    demo.requests
      .map(({ address }) => decodeURIComponent(address))
      .filter((address) => address.startsWith('/v1/labor-requirements') && !address.includes('has_resource'))
      .filter((address) => address.includes(`[customer]=${customers}&`)).length;
  await waitFor(() => expect(asked('1')).toBe(1));

  screen.addCustomers(['2']);
  await waitFor(() => expect(asked('1,2')).toBe(1));
  branchBoard.destroy();
});

test('a reload brings the row of a project that had no plan before, and action items are asked for anew', async () => {
  const { app, db, board, demo, start, planOn } = await startCrewBoard();
  const item = db.add('action-items', { project: 1, title: 'Fence', status: 'open' });
  await app.use(Store).query('crew-assignment-only.action-item', { filter: { id: item.id } });
  board.screen.context = 'project';
  await start();
  await board.projects.fetchProjectsTask.wait();
  expect(board.rows.rows).toEqual([]);

  planOn(FRIDAY, { project: 1 });
  board.reload();
  await waitFor(() => expect(board.rows.rows.map(({ id }) => id)).toEqual(['1']));

  // The action item in the store may have been completed, so the first load asks for all of them.
  await board.projects.fetchProjectActionItemsTask.perform();
  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/action-items')).at(-1);
  expect(new URL(asked?.address ?? '', 'http://demo').searchParams.get('filter[not_id]')).toBeFalsy();
});

test('an action item that changes while the others load is asked for in the next pass', async () => {
  const { clock, db, board, demo, start } = await startCrewBoard({ project: 1 });
  db.add('action-items', { project: 1, title: 'Fence', status: 'open' });
  board.screen.context = 'project';
  await start();
  const { fetchProjectActionItemsTask } = board.projects;
  const since = () =>
    demo.requests.flatMap(
      ({ address }) =>
        (address.startsWith('/v1/action-items') &&
          /updated_at_min\]=([^&]*)/.exec(decodeURIComponent(address))) ||
        [],
    );

  const release = demo.faults.hold({ path: '/v1/action-items' });
  const pass = fetchProjectActionItemsTask.perform();
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.startsWith('/v1/action-items'))).toBe(true),
  );
  const changedAt = clock.now().toISOString();
  clock.advance(60_000);
  release();
  await pass;

  await fetchProjectActionItemsTask.perform();
  const [, askedSince = 'never'] = since();
  expect(askedSince <= changedAt, askedSince).toBe(true);
});

test('a plan shows with its foreman before it has a time, and after a colleague has moved it', async () => {
  const { board, start, ann, bob, planRow, planOn, place, cell } = await startCrewBoard();
  place(planOn(FRIDAY, { 'job-name': 'No time', 'start-time': null }), bob);
  await start();
  expect(cell(bob, FRIDAY)).toEqual(['No time']);

  // The requirement itself has not changed, so only the plan is loaded again.
  planRow.set({ 'start-on': FRIDAY });
  board.plans.fetchPlansTask.reload();
  await board.plans.fetchPlansTask.wait();
  expect([cell(ann, THURSDAY), cell(ann, FRIDAY)]).toEqual([[], ['Elm Court']]);
});

test('an absence that began before the first day shows', async () => {
  const { db, board, start, bob, rowOf } = await startCrewBoard();
  db.add('memberships', { user: bob.one('user'), organization: 'Customer|1' });
  db.add('resource-unavailabilities', {
    resource: bob.one('user'),
    description: 'Vacation',
    'start-at': '2031-06-01T12:00Z',
    'end-at': '2031-06-06T12:00Z',
  });
  await start();

  await waitFor(() => expect(board.absences.onDay(rowOf(bob), THURSDAY)).toHaveLength(1));
});

test('whoever calls in sick is marked on the board that a colleague works with', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { db, board, start, ann, rowOf } = await startCrewBoard();
  db.add('memberships', { user: ann.one('user'), organization: 'Customer|1' });
  await start();

  db.add('resource-unavailabilities', {
    resource: ann.one('user'),
    'start-at': `${THURSDAY}T11:00Z`,
    'end-at': `${THURSDAY}T23:00Z`,
  });
  await vi.advanceTimersByTimeAsync(5 * 60_000);
  await waitFor(() => expect(board.absences.onDay(rowOf(ann), THURSDAY)).toHaveLength(1));
});

test("an absence is cut and moved by the customer's days, also on the board of a branch in another zone", async () => {
  const { app, db, board, start, bob, rowOf } = await startCrewBoard();
  const nav = app.use(NavHierarchy);
  assert(nav.customer?.isA('customer'));
  nav.customer.defaultTimeZoneId = AUCKLAND;
  nav.customer = null;
  db.add('memberships', { user: bob.one('user'), organization: 'Customer|1' });
  const absence = db.add('resource-unavailabilities', {
    resource: bob.one('user'),
    'start-at': '2031-06-04T12:00Z',
    'end-at': '2031-06-05T11:59Z',
  });
  await start();
  const onDay = (day: string) => board.absences.onDay(rowOf(bob), day);
  await waitFor(() => expect(onDay(THURSDAY)).toHaveLength(1));
  expect(onDay('2031-06-04')).toEqual([]);

  const [period] = onDay(THURSDAY);
  assert(period);
  await board.absences.moveUnavailabilityTask.perform(period, FRIDAY);
  expect([onDay(THURSDAY), onDay(FRIDAY)]).toEqual([[], [period]]);
  expect(absence.text('start-at')).toBe('2031-06-05T12:00:00.000Z');
});

test('an absence that a colleague has moved or made longer meanwhile is not dragged on', async () => {
  const { app, db, board, start, bob, rowOf } = await startCrewBoard();
  db.add('memberships', { user: bob.one('user'), organization: 'Customer|1' });
  const absence = db.add('resource-unavailabilities', {
    resource: bob.one('user'),
    'start-at': '2031-06-05T12:00Z',
    'end-at': '2031-06-05T20:00Z',
  });
  await start();
  await waitFor(() => expect(board.absences.onDay(rowOf(bob), THURSDAY)).toHaveLength(1));

  absence.set({ 'end-at': '2031-06-13T20:00Z' });
  const [period] = board.absences.onDay(rowOf(bob), THURSDAY);
  assert(period);
  await board.absences.moveUnavailabilityTask.perform(period, FRIDAY);
  expect(absence.text('end-at')).toBe('2031-06-13T20:00Z');
  expect(flashTexts(app).join()).toContain('Somebody else has changed this meanwhile');

  // The user has now seen the new time, so the second try moves the absence.
  await board.absences.moveUnavailabilityTask.perform(period, FRIDAY);
  expect(absence.text('end-at')).toBe('2031-06-14T20:00:00.000Z');
});

test('the abandoned plans of the days are asked for by their status once they are wanted', async () => {
  const { board, demo, start } = await startCrewBoard();
  await start();

  // The test reads the request, because the demo server lists abandoned plans in any case.
  const isAsked = () =>
    demo.requests.some(({ address }) =>
      /start_on_min.*\[status\]=abandoned/.test(decodeURIComponent(address)),
    );
  expect(isAsked()).toBe(false);

  board.screen.status = 'abandoned';
  await waitFor(() => expect(isAsked()).toBe(true));
});
