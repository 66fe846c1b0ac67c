import { Router } from '@core/router/router';
import { AppContext } from '@core/services/use-service';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row, Values } from '@demo/database/row';
import { addMove } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { zoneOf } from '@demo/domains/plans/plan-times';
import { CREW_PLAN } from '@features/crews/crew-plans/crew-plan-filters';
import { CrewClashes } from '@features/plans/crew-clashes/crew-clashes';
import { formatInZone } from '@lib/dates/format-in-zone';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { changeNewDaysOffset, movedDay } from '@records/plans/changes/days-offset';
import { Container } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import { render, screen as page, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { AUCKLAND, DENVER } from '@testing/zones';
import { Confirm } from '@ui/overlays/confirm';
import { createElement } from 'react';
import { assert, expect, test, vi } from 'vitest';
import { CrewBoard } from './board';
import { CrewBoardContext } from './board-context';
import { AssignResourceForm } from './bulk/assign-resource-form';
import { BulkAssignment } from './bulk/bulk-assignment';
import { ATTRIBUTES } from './bulk/bulk-attributes';
import { SetAttributeForm } from './bulk/set-attribute-form';
import { StatusChange } from './bulk/status-change';
import { UnassignResourceForm } from './bulk/unassign-resource-form';
import { CrewBoardScreen } from './crew-board-screen';
import { ProjectShift } from './dialogs/project-shift';

const [THURSDAY, FRIDAY, NEXT_THURSDAY] = ['2031-06-05', '2031-06-06', '2031-06-12'];

/** A board over eight empty days, with a plan on the Thursday that Ann leads, and with Bob, who is free. */
async function startBoard(values: Values = {}) {
  const { app, demo, clock } = await startApp({ at: '/browse/branches/1/customers/1/job-sites' });
  const { db } = demo;
  const foreman = db.where('labor-classifications', { name: 'Foreman' })[0];

  const hire = (nickname: string) => {
    const user = db.add('users', { name: nickname });
    return db.add('laborers', {
      user,
      organization: 'Customer|1',
      nickname,
      'labor-classification': foreman,
    });
  };
  const planOn = (day: string, own: Values = {}) =>
    addPlan(db.get('job-sites', 1), {
      'start-on': day,
      'start-time': '07:00',
      'is-managing-crew-requirements': true,
      status: 'editing',
      ...own,
    });
  const place = (plan: Row, resource: Row | null, own: Values = {}) =>
    db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': foreman,
      'is-validating-overlapping': true,
      resource,
      ...own,
    });

  const [ann, bob] = [hire('Ann'), hire('Bob')];
  const planRow = planOn(THURSDAY, { 'job-name': 'Elm Court', ...values });
  const requirement = place(planRow, ann);

  const screen = app.use(Router).screenFor(`${CUSTOMER}.board`, CrewBoardScreen);
  screen.changeParam('startOn', THURSDAY);
  screen.changeParam('endOn', NEXT_THURSDAY);

  const board = new CrewBoard(app, { screen, customerId: '1' });
  const start = async () => {
    board.setUp();
    await board.plans.fetchPlansTask.wait();
    await board.rows.fetchCrewsTask.wait();
    await waitFor(() => expect(board.requirements.fetchAssignedRequirementsTask.isRunning).toBe(false));
  };

  const rowOf = (laborer: Row) => {
    const row = board.rows.crews.find(({ id }) => id === laborer.id);
    assert(row);
    return row;
  };
  const planOf = (row: Row) => {
    const plan = app.use(Store).peek(CREW_PLAN, row.id);
    assert(plan);
    return plan;
  };

  return {
    app,
    demo,
    clock,
    db,
    board,
    start,
    hire,
    ann,
    bob,
    planRow,
    requirement,
    planOn,
    place,
    rowOf,
    planOf,
    object: () => board.objects.of(planOf(planRow)),
    /** What stands in that cell. */
    cell: (laborer: Row, day: string) => board.cells.plansIn(rowOf(laborer), day).map(({ label }) => label),
    messages: () => flashTexts(app),
  };
}

const settled = (object: { isWorking: boolean }) => waitFor(() => expect(object.isWorking).toBe(false));

test('no plan counts as unassigned while the crews are still on their way', async () => {
  const { board, demo, planOn } = await startBoard();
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

test('a plan moves a day and to another foreman at once, and a reload agrees', async () => {
  const { board, start, ann, bob, planRow, requirement, rowOf, object, cell } = await startBoard();
  await start();
  expect(cell(ann, THURSDAY)).toEqual(['Elm Court']);

  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false);
  await settled(object());

  const shown = () => [cell(ann, THURSDAY), cell(ann, FRIDAY), cell(bob, FRIDAY)];
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, bob]);
  expect(shown()).toEqual([[], [], ['Elm Court']]);

  board.reload();
  await board.plans.fetchPlansTask.wait();
  expect(shown()).toEqual([[], [], ['Elm Court']]);
});

test('a place that a colleague has taken off, and a person who has left, go with a reload', async () => {
  const { board, start, ann, bob, planRow, requirement, place, cell, rowOf } = await startBoard();
  place(planRow, bob);
  await start();
  expect([cell(ann, THURSDAY), cell(bob, THURSDAY)]).toEqual([['Elm Court'], ['Elm Court']]);

  requirement.remove();
  bob.remove();
  board.reload();

  await waitFor(() => expect(cell(ann, THURSDAY)).toEqual([]));
  await waitFor(() => expect(() => rowOf(bob)).toThrow());
});

test('a plan whose foreman has left does not vanish with him', async () => {
  const { app, board, start, ann, object } = await startBoard();
  ann.set({ 'is-active': false });
  await start();

  expect(board.cells.unassignedOn(THURSDAY).map(({ label }) => label)).toEqual(['Elm Court']);
  const [place] = object().requirements;
  assert(place);
  expect(app.use(CrewClashes).of(place, board.absences.all)).toEqual(['No longer active']);
});

test('a move that would cost somebody their place names the clash, and waits for the user', async () => {
  const { start, ann, bob, planRow, requirement, planOn, place, rowOf, object } = await startBoard();
  place(planOn(FRIDAY, { 'job-name': 'Oak Lane' }), bob);
  place(planOn(FRIDAY, { 'job-name': 'Ash Road' }), ann);
  await start();

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect(object().move.objections).toEqual(['Ann is booked or away on that day']);

  // She is relieved by Bob, so only his other work matters.
  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false);
  expect(object().move.objections).toEqual([expect.stringContaining('Bob is on Oak Lane until')]);
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([THURSDAY, ann]);

  await object().move.onConfirmTask.perform();
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, bob]);
});

test('a move that failed before anybody knew its cost can be tried again', async () => {
  const { demo, start, ann, planRow, rowOf, object } = await startBoard();
  await start();
  const changes = '/v1/job-production-plan-schedule-changes';
  demo.faults.add({ method: 'POST', path: changes, status: 500, times: 1 });

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect([object().move.isUnchecked, planRow.text('start-on')]).toEqual([true, THURSDAY]);

  await object().move.tryAgainTask.perform();
  await settled(object());
  expect(planRow.text('start-on')).toBe(FRIDAY);
});

test('a plan that a colleague has moved meanwhile lands on the day of the drop, and only once the user knows', async () => {
  const { start, ann, planRow, rowOf, object } = await startBoard();
  await start();
  planRow.set({ 'start-on': NEXT_THURSDAY });

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect(object().move.errors.map(({ detail }) => detail)).toEqual([
    'Somebody else has moved the plan to Thu, Jun 12 meanwhile.',
  ]);
  expect([object().move.isUnchecked, planRow.text('start-on')]).toEqual([true, NEXT_THURSDAY]);

  await object().move.tryAgainTask.perform();
  await settled(object());
  expect(planRow.text('start-on')).toBe(FRIDAY);
});

test('a plan of which loads were delivered moves only once the user agrees', async () => {
  const { app, db, board, start, ann, planRow, rowOf, object, planOf } = await startBoard({ project: 1 });
  db.add('material-unit-of-measure-quantities', {
    'material-transaction': db.add('material-transactions', { 'job-production-plan': planRow }),
    'unit-of-measure': db.where('unit-of-measures', { name: 'Ton' })[0],
    quantity: 20,
  });
  await start();

  const shift = new ProjectShift(app, { board, plan: planOf(planRow), startOn: FRIDAY });
  shift.setUp();
  await shift.buildChangeSetTask.perform(false);
  expect(shift.deliveries).toEqual(['Elm Court: 20 tons have been delivered']);

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect([object().move.objections, object().move.consentLabel]).toEqual([
    ['20 tons have been delivered'],
    'Move It Anyway',
  ]);
  expect(planRow.text('start-on')).toBe(THURSDAY);
  await object().move.onConfirmTask.perform();
  expect(planRow.text('start-on')).toBe(FRIDAY);
});

test('a place that a colleague fills while the card asks is not taken from them, although the board has polled', async () => {
  const { board, start, bob, hire, planRow, requirement, planOn, place, rowOf, object, messages } =
    await startBoard();
  place(planOn(FRIDAY, { 'job-name': 'Oak Lane' }), bob);
  const eve = hire('Eve');
  await start();
  expect(await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false)).toBe(false);

  requirement.set({ resource: eve });
  await spawn(board, () => board.requirements.reloadForPlans([planRow.id]));
  await object().move.onConfirmTask.perform();

  expect(requirement.one('resource')).toBe(eve);
  expect(messages()).toContain("The position is now somebody else's. Nothing was changed.");
});

test('whoever was booked twice, or works while away, stays marked on both plans', async () => {
  const { app, db, board, start, ann, planRow, planOn, place, rowOf, planOf } = await startBoard();
  const ash = planOn(FRIDAY, { 'job-name': 'Ash Road' });
  place(ash, ann);
  place(planOn(FRIDAY, { 'job-name': 'Called off', status: 'cancelled' }), ann);
  db.add('memberships', { user: ann.one('user'), organization: 'Customer|1' });
  db.add('resource-unavailabilities', {
    resource: ann.one('user'),
    description: 'Dentist',
    'start-at': '2031-06-06T13:00Z',
    'end-at': '2031-06-06T14:00Z',
  });
  await start();
  const marks = (plan: Row) =>
    board.objects
      .of(planOf(plan))
      .requirements.flatMap((each) => app.use(CrewClashes).of(each, board.absences.all));
  await waitFor(() => expect([marks(planRow), marks(ash)]).toEqual([[], ['Away: Dentist']]));

  const object = board.objects.of(planOf(planRow));
  await object.move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect(object.move.consentLabel).toBe('Book Them Twice');

  await object.move.onConfirmTask.perform();
  expect([marks(planRow), marks(ash)]).toEqual([
    ['Also on Ash Road', 'Away: Dentist'],
    ['Also on Elm Court', 'Away: Dentist'],
  ]);
});

test('moving a whole project names whoever works elsewhere then, but not on plans that move along', async () => {
  const { app, board, db, start, ann, bob, planRow, planOn, place, planOf } = await startBoard();
  const project = db.get('projects', 1);
  planRow.set({ project });
  place(planOn(FRIDAY, { 'job-name': 'Oak Lane', project }), ann);
  place(planRow, bob);
  place(planOn(FRIDAY, { 'job-name': 'Ash Road' }), bob);
  await start();

  const shift = new ProjectShift(app, { board, plan: planOf(planRow), startOn: FRIDAY });
  shift.setUp();
  await shift.buildChangeSetTask.perform(false);

  expect(shift.clashes).toEqual(['Bob, Fri, Jun 6: Also on Ash Road']);
});

test('a draft stands in its new place until it is committed, and is gone from there once it is dropped', async () => {
  const { start, ann, bob, planRow, rowOf, object, cell } = await startBoard();
  await start();

  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), true);
  expect([cell(ann, THURSDAY), cell(bob, FRIDAY), planRow.text('start-on')]).toEqual([
    [],
    ['Elm Court'],
    THURSDAY,
  ]);

  object().reset();
  expect([cell(ann, THURSDAY), cell(bob, FRIDAY)]).toEqual([['Elm Court'], []]);
});

test('a draft that nobody committed is not lost with a click on another page', async () => {
  const { app, start, bob, rowOf, object, cell } = await startBoard();
  await start();
  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), true);

  const [router, confirm] = [app.use(Router), app.use(Confirm)];
  const here = router.current?.path;
  router.visit('/browse/branches/1/customers/1/crew-calendar');
  await waitFor(() => expect(confirm.current?.title).toBe('Leave without 1 draft?'));
  confirm.current?.answer(false);

  await router.settled();
  expect([router.current?.path, cell(bob, FRIDAY)]).toEqual([here, ['Elm Court']]);
});

test('a second draft for the same foreman and day asks again before it is committed', async () => {
  const { board, start, ann, planRow, planOn, place, rowOf, planOf, object } = await startBoard();
  const otherRow = planOn(NEXT_THURSDAY, { 'job-name': 'Oak Lane' });
  const requirement = place(otherRow, ann);
  await start();
  const other = board.objects.of(planOf(otherRow));
  for (const draft of [object(), other]) await draft.move.moveJobTask.perform(FRIDAY, rowOf(ann), true);
  expect(other.move.objections).toEqual([]);

  await board.objects.commitDraftsTask.perform();
  expect([planRow.text('start-on'), otherRow.text('start-on')]).toEqual([FRIDAY, NEXT_THURSDAY]);
  expect(other.move.objections).toEqual(['Ann is booked or away on that day']);

  await other.move.onConfirmTask.perform();
  expect([otherRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, ann]);
});

test('a draft says that a colleague has moved the plan meanwhile, and lands on its day at the next try', async () => {
  const { board, start, ann, planRow, rowOf, object } = await startBoard();
  await start();
  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), true);

  planRow.set({ 'start-on': '2031-06-09' });
  board.plans.fetchPlansTask.reload();
  await board.plans.fetchPlansTask.wait();
  await object().move.onConfirmTask.perform();
  expect([object().move.errors.length, planRow.text('start-on')]).toEqual([1, '2031-06-09']);

  await object().move.onConfirmTask.perform();
  expect(planRow.text('start-on')).toBe(FRIDAY);
});

test('in the dialog of a row, only the one on that row is replaced', async () => {
  const { start, hire, ann, bob, planRow, requirement, place, rowOf, object } = await startBoard();
  const [second, carl] = [place(planRow, bob), hire('Carl')];
  await start();

  await object().move.moveJobTask.perform(THURSDAY, rowOf(carl), false, rowOf(bob));
  await settled(object());
  expect([requirement.one('resource'), second.one('resource')]).toEqual([ann, carl]);
});

test('a card that is dragged to another row takes the place of the row that it leaves, not that of a colleague', async () => {
  const { db, board, start, hire, ann, bob, planRow, place, rowOf, planOf, object } = await startBoard();
  const carl = hire('Carl');
  place(planRow, bob);
  await start();

  const crewOf = (plan: Row | undefined) => plan?.many('labor-requirements.resource');
  const cargo = { kind: 'plan', plan: planOf(planRow), row: rowOf(bob) } as const;
  const drop = async (day: string, label: RegExp) => {
    const drops = board.drops.onCell(cargo, rowOf(carl), day);
    drops.find((each) => label.test(each.label))?.perform?.();
    await settled(object());
  };

  await drop(FRIDAY, /^Clone/);
  expect(crewOf(db.where('job-production-plans', { template: planRow })[0])).toEqual([ann, carl]);
  await drop(THURSDAY, /^Assign/);
  expect(crewOf(planRow)).toEqual([ann, carl]);
});

test('an open place that has not loaded yet is filled before a new one is made or a colleague loses theirs', async () => {
  const { board, start, ann, bob, planOn, place, rowOf, planOf } = await startBoard();
  const row = planOn(THURSDAY);
  const taken = place(row, ann);
  await start();
  const open = place(row, null);

  const object = board.objects.of(planOf(row));
  await object.move.moveJobTask.perform(THURSDAY, rowOf(bob), false);
  await settled(object);
  expect([open.one('resource'), taken.one('resource'), row.many('labor-requirements').length]).toEqual([
    bob,
    ann,
    2,
  ]);
});

test('a foreman is taken off a plan that did not manage its crew, once the card has asked', async () => {
  const { start, ann, requirement, rowOf, object, cell } = await startBoard({
    'is-managing-crew-requirements': false,
  });
  await start();

  await object().move.unassignTask.perform(rowOf(ann));
  expect([cell(ann, THURSDAY), object().move.isAwaitingConsent]).toEqual([['Elm Court'], true]);

  await object().move.onConfirmTask.perform();
  expect([requirement.one('resource'), cell(ann, THURSDAY)]).toEqual([undefined, []]);
});

test('all drafts are committed although the board is left meanwhile, and one that nobody committed is forgotten', async () => {
  const {
    app,
    board,
    demo,
    start,
    ann,
    bob,
    hire,
    planRow,
    requirement,
    planOn,
    place,
    rowOf,
    planOf,
    object,
  } = await startBoard();
  const [otherRow, thirdRow] = [planOn(THURSDAY), planOn(THURSDAY)];
  const [others, thirds] = [place(otherRow, hire('Carl')), place(thirdRow, hire('Dee'))];
  await start();
  const [other, third] = [otherRow, thirdRow].map((row) => board.objects.of(planOf(row)));
  assert(other && third);

  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), true);
  await other.move.moveJobTask.perform(FRIDAY, rowOf(ann), true);
  expect(app.use(UnsavedWork).isEmpty).toBe(false);

  const release = demo.faults.hold({ method: 'POST', path: '/v1/job-production-plan-schedule-changes' });
  board.objects.commitDraftsTask.start();
  await third.move.moveJobTask.perform(THURSDAY, rowOf(bob), true);
  board.destroy();
  release();

  await waitFor(() => expect(others.one('resource')).toBe(ann));
  expect([planRow.text('start-on'), requirement.one('resource'), otherRow.text('start-on')]).toEqual([
    FRIDAY,
    bob,
    FRIDAY,
  ]);
  expect([thirds.one('resource')?.text('nickname'), third.requirements[0]?.newResourceId]).toEqual([
    'Dee',
    null,
  ]);
});

test('along its own row a plan keeps that foreman, and takes no place from a colleague', async () => {
  const { start, bob, planRow, requirement, place, rowOf, object, ann } = await startBoard();
  const second = place(planRow, bob);
  await start();

  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false);
  await settled(object());

  expect([planRow.text('start-on'), requirement.one('resource'), second.one('resource')]).toEqual([
    FRIDAY,
    ann,
    bob,
  ]);
});

test('a machine joins by a requirement of its own, and leaves the people alone', async () => {
  const { db, board, start, planRow, requirement, object, ann } = await startBoard();
  const machine = db.where('equipments', { organization: 'Customer|1' })[0];
  assert(machine);
  // The people's classification may have the same id as the machine's.
  requirement.set({ 'resource-classification': machine.one('equipment-classification')?.id });
  board.screen.crewType = 'equipment';
  board.screen.changeParam('classification', null);
  await start();

  const row = board.rows.crews.find(({ id }) => id === machine.id);
  await object().move.moveJobTask.perform(THURSDAY, row, false);
  await settled(object());

  expect([requirement.one('resource'), planRow.many('equipment-requirements.resource')]).toEqual([
    ann,
    [machine],
  ]);
});

test('a copy stays when its new foreman is busy, and says that he was not assigned', async () => {
  const { db, start, bob, planOn, place, rowOf, object, messages } = await startBoard();
  place(planOn(FRIDAY, { 'job-name': 'Oak Lane' }), bob);
  await start();

  await object().copy.duplicatePlanTask.perform(FRIDAY, rowOf(bob));

  const copy = db.all('job-production-plans').at(-1);
  expect([
    copy?.text('job-name'),
    copy?.many('labor-requirements.resource').map((row) => row.text('nickname')),
  ]).toEqual(['Elm Court', ['Ann']]);
  expect(messages().join()).toContain('Elm Court was copied, but Bob was not assigned. Bob is on Oak Lane');
});

test('a copy stands with the foreman for whom it was made', async () => {
  const { start, ann, bob, rowOf, object, cell } = await startBoard();
  await start();

  await object().copy.duplicatePlanTask.perform(FRIDAY, rowOf(bob));
  expect([cell(ann, THURSDAY), cell(ann, FRIDAY), cell(bob, FRIDAY)]).toEqual([
    ['Elm Court'],
    [],
    ['Elm Court'],
  ]);
});

test('a copy that is refused for a double booking can be made without those people', async () => {
  const { db, start, ann, planOn, place, object } = await startBoard();
  place(planOn(FRIDAY), ann);
  await start();
  const countBefore = db.all('job-production-plans').length;

  await object().copy.duplicatePlanTask.perform(FRIDAY, null);
  expect([
    object().copy.isRefused,
    object().copy.errors.length,
    db.all('job-production-plans').length,
  ]).toEqual([true, 1, countBefore]);

  await object().copy.retryCopyTask.perform();
  expect(db.all('job-production-plans').at(-1)?.many('labor-requirements.resource')).toEqual([]);
});

test('a copy that is refused for a booked machine can be made without the machines', async () => {
  const { demo, db, start, planRow, object } = await startBoard();
  await start();
  const copies = () => db.where('job-production-plans', { template: planRow }).length;
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-duplications',
    status: 422,
    detail:
      'equipment-requirement - Resource must not overlap another active assignment {"crew_requirement_ids":[1]}.',
    times: 2,
  });

  await object().copy.duplicatePlanTask.perform(FRIDAY, null);
  expect(copies()).toBe(0);
  await object().copy.retryCopyTask.perform();
  expect(copies()).toBe(1);
  expect(
    db.all('job-production-plan-duplications').at(-1)?.flag('skip-equipment-requirements-resource'),
  ).toBe(true);
});

test('other days are loaded in full, and only the same ones for their changes', async () => {
  const { board, demo, start, place, planOn, bob, cell } = await startBoard();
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
  const { app, board, demo } = await startBoard();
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
  const { app, db, board, demo, start, planOn } = await startBoard();
  const item = db.add('action-items', { project: 1, title: 'Fence', status: 'open' });
  await app.use(Store).query('crew-assignment-only.action-item', { filter: { id: item.id } });
  board.screen.context = 'project';
  await start();
  await board.projects.fetchProjectsTask.wait();
  expect(board.rows.rows).toEqual([]);

  planOn(FRIDAY, { project: 1 });
  board.reload();
  await waitFor(() => expect(board.rows.rows.map(({ id }) => id)).toEqual(['1']));

  // The held one may have been completed since.
  await board.projects.fetchProjectActionItemsTask.perform();
  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/action-items')).at(-1);
  expect(new URL(asked?.address ?? '', 'http://demo').searchParams.get('filter[not_id]')).toBeFalsy();
});

test('an action item that changes while the others load is asked for in the next pass', async () => {
  const { clock, db, board, demo, start } = await startBoard({ project: 1 });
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
  const { board, start, ann, bob, planRow, planOn, place, cell } = await startBoard();
  place(planOn(FRIDAY, { 'job-name': 'No time', 'start-time': null }), bob);
  await start();
  expect(cell(bob, FRIDAY)).toEqual(['No time']);

  // The requirement itself has not changed, so it is not loaded again.
  planRow.set({ 'start-on': FRIDAY });
  board.plans.fetchPlansTask.reload();
  await board.plans.fetchPlansTask.wait();
  expect([cell(ann, THURSDAY), cell(ann, FRIDAY)]).toEqual([[], ['Elm Court']]);
});

test('an absence that began before the first day shows', async () => {
  const { db, board, start, bob, rowOf } = await startBoard();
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

test("an absence is cut and moved by the customer's days, also on the board of a branch in another zone", async () => {
  const { app, db, board, start, bob, rowOf } = await startBoard();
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
  const { app, db, board, start, bob, rowOf } = await startBoard();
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
  expect(flashTexts(app)).toEqual(['The absence is now at another time. Nothing was changed.']);

  // Whoever sees it as it is now can move it.
  await board.absences.moveUnavailabilityTask.perform(period, FRIDAY);
  expect(absence.text('end-at')).toBe('2031-06-14T20:00:00.000Z');
});

test('the abandoned plans of the days are asked for by their status once they are wanted', async () => {
  const { board, demo, start } = await startBoard();
  await start();

  // The real server would leave them out otherwise; the demo server does not.
  const isAsked = () =>
    demo.requests.some(({ address }) =>
      /start_on_min.*\[status\]=abandoned/.test(decodeURIComponent(address)),
    );
  expect(isAsked()).toBe(false);

  board.screen.status = 'abandoned';
  await waitFor(() => expect(isAsked()).toBe(true));
});

test('a classification whose people have all left shows them, also when the address names it', async () => {
  const { db, board, start, hire } = await startBoard();
  const trade = db.add('labor-classifications', { name: 'Raker' });
  const left = hire('Cy').set({ 'labor-classification': trade, 'is-active': false });
  board.screen.classification = trade.id;
  await start();

  await waitFor(() => expect(board.rows.crews.map(({ id }) => id)).toEqual([left.id]));
});

test('a plan that moves shows on the row of its project, once', async () => {
  const { db, board, start, object, planOf, planRow } = await startBoard({ project: 1 });
  assert(db.get('projects', 1));
  board.screen.context = 'project';
  await start();
  await board.projects.fetchProjectsTask.wait();

  const row = board.projects.projects.find(({ id }) => id === '1');
  assert(row);
  await object().move.moveJobTask.perform(FRIDAY, row, true);
  expect(board.cells.plansIn(row, FRIDAY)).toEqual([planOf(planRow)]);
});

test.each([
  // Plans start at 7:00 AM and, at the job site only, 7:00 PM in Chicago, at 7:00 AM in Denver, and a minute after midnight.
  ['04:00', '02:00', ['Thu 04:00', 'Fri 04:00', 'Thu 04:00', 'Thu 04:00'], 'after'],
  ['01:00', '05:00', ['Thu 01:00', 'Fri 01:00', 'Thu 01:00', 'Thu 01:00'], 'after'],
  ['18:00', '04:00', ['Thu 18:00', 'Thu 18:00', 'Thu 18:00', 'Wed 18:00'], 'before'],
])(
  'a crew that is to come at %s does so for the shift of each plan',
  async (startTime, endTime, expected, otherDay) => {
    const { app, board, start, bob, planRow, planOn, rowOf, planOf } = await startBoard();
    const rows = [
      planRow,
      planOn(THURSDAY, { 'start-time': null, 'explicit-job-site-start-time': '19:00' }),
      planOn(THURSDAY, { 'time-zone-id': DENVER }),
      planOn(THURSDAY, { 'start-time': '00:01' }),
    ];
    await start();

    const form = new BulkAssignment(app, { board, plans: rows.map(planOf) });
    form.resource = rowOf(bob);
    form.isValidatingOverlapping = false;
    Object.assign(form, { startTime, endTime });
    expect(form.timeHints.start).toBe(
      `In CDT or MDT, as it is at each plan. For 1 plan, that is the day ${otherDay}.`,
    );
    for (const plan of form.plansToChange) await spawn(form, () => form.assign(plan));

    const times = rows.map((row) => {
      const own = row.many('labor-requirements').find((each) => each.one('resource') === bob);
      expect(formatInZone(own?.text('end-at'), 'HH:mm', zoneOf(row))).toBe(endTime);
      return formatInZone(own?.text('start-at'), 'ddd HH:mm', zoneOf(row));
    });
    expect(times).toEqual(expected);
  },
);

test.each([
  ['07:00', '16:30'],
  ['19:00', '04:30'],
])('a crew that comes at %s and is to end at "4:30" ends at %s', async (startTime, endTime) => {
  const { app, board, start, bob, planRow, planOf } = await startBoard({ 'start-time': startTime });
  await start();

  const user = userEvent.setup();
  const form = createElement(AssignResourceForm, { plans: [planOf(planRow)], onClose: vi.fn<() => void>() });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Bob/);
  await user.type(await page.findByLabelText('End'), '4:30{Enter}');
  await user.click(page.getByRole('button', { name: 'Apply' }));

  await waitFor(() => {
    const own = planRow.many('labor-requirements').find((each) => each.one('resource') === bob);
    expect(formatInZone(own?.text('end-at'), 'HH:mm', zoneOf(planRow))).toBe(endTime);
  });
});

test('whoever holds a place is taken off it, not for somebody whom a draft would put there, and only once', async () => {
  const { app, board, demo, start, ann, bob, planRow, requirement, rowOf, planOf, object } =
    await startBoard();
  await start();
  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), true);

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const form = createElement(UnassignResourceForm, { plans: [planOf(planRow)], onClose });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Bob/);
  await page.findByText('Bob is on none of these plans');
  expect(requirement.one('resource')).toBe(ann);

  // What was saved stays saved when the board cannot be reloaded.
  await pickOption(user, 'Laborer or equipment', /^Ann/);
  demo.faults.add({ method: 'GET', path: '/v1/job-production-plans', status: 422, after: 1, times: 1 });
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(requirement.one('resource')).toBeUndefined();
});

test('a dry run says nothing of choices that were made after it began, and an applied shift shows all the same', async () => {
  const { app, board, demo, db, start, planRow, planOf } = await startBoard();
  planRow.set({ project: db.get('projects', 1) });
  const machine = db.add('equipment-requirements', {
    'job-production-plan': planRow,
    'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
  });
  const move = addMove(machine, '2031-06-05T07:00:00.000Z');
  await start();
  const shift = new ProjectShift(app, { board, plan: planOf(planRow), startOn: FRIDAY });
  shift.setUp();

  const trial = shift.buildChangeSetTask.perform(false);
  shift.skipSundays = true;
  await trial;
  expect(shift.model).toBeUndefined();

  await shift.buildChangeSetTask.perform(false);
  const applied = shift.buildChangeSetTask.perform(true);
  await waitFor(() => {
    demo.finishWork();
    expect(shift.model?.shouldPersist).toBe(true);
  });
  shift.skipSundays = false;
  demo.finishWork();
  await applied;
  expect(shift.buildChangeSetTask.serverErrors).toEqual([]);
  expect(planOf(planRow).startOn).toBe(FRIDAY);
  await waitFor(() => expect(move.text('origin-at-min')).toBe('2031-06-06T07:00:00.000Z'));
});

test('a color is set on the plans, and taken off them only when that is asked for', async () => {
  const { app, board, demo, start, planRow, planOf } = await startBoard();
  await start();

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const props = { title: 'Set', attributes: ATTRIBUTES, plans: [planOf(planRow)], onClose };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  const apply = () => user.click(page.getByRole('button', { name: 'Apply' }));

  await pickOption(user, 'Set', 'Color');
  await pickOption(user, 'Color', 'Red');
  await apply();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  const red = planOf(planRow).colorHex;
  expect(red).toMatch(/^#/);

  await pickOption(user, 'Set', 'Color');
  await apply();
  expect([planOf(planRow).colorHex, onClose.mock.calls.length]).toEqual([red, 1]);

  await user.click(page.getByRole('checkbox', { name: 'No color' }));
  await apply();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(2));
  expect(planRow.get('color-hex')).toBeNull();

  // What a colleague has moved since it was refused is not tried for ever.
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/job-production-plans',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await apply();
  await page.findByText(/Locked/);
  planRow.set({ 'start-on': FRIDAY });
  await user.click(page.getByRole('button', { name: 'Try Again' }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(3));
});

test('whoever scraps several plans at once is told of their time cards', async () => {
  const { app, board, db } = await startBoard();
  const worked = db.all('job-production-plans').filter((row) => row.many('time-cards').length > 0);
  const [first, second] = worked.map((row) => row.set({ status: 'approved' }));
  assert(first && second);
  const plans = await app.use(Store).query(CREW_PLAN, { filter: { id: `${first.id},${second.id}` } });

  const dialog = createElement(StatusChange, { plans, onClose: () => {} });
  render(
    createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, dialog)),
  );
  await pickOption(userEvent.setup(), 'What to do', /^Scrap/);
  const count = first.many('time-cards').length + second.many('time-cards').length;
  await page.findByText(new RegExp(`${count} time cards will still be billed`));
});

test('more days fill the board, which was measured for fewer', async () => {
  const { board } = await startBoard();
  const box = document.createElement('div');
  Object.defineProperty(box, 'clientWidth', { value: 1400 });
  board.screen.changeParam('endOn', FRIDAY);
  board.viewport.follow(box);

  board.screen.changeParam('endOn', NEXT_THURSDAY);
  expect(board.viewport.visibleDays).toHaveLength(8);
});

test('reading on hides the tab bar, turning back or the last row shows it, and so does leaving the board', async () => {
  const { app, board } = await startBoard();
  const container = app.use(Container);
  const box = document.createElement('div');
  Object.defineProperties(box, { scrollHeight: { value: 1000 }, clientHeight: { value: 400 } });
  const leave = board.viewport.follow(box);

  const isShownAt = async (scrollTop: number, scrollLeft: number) => {
    Object.assign(box, { scrollTop, scrollLeft });
    box.dispatchEvent(new Event('scroll'));
    await waitFor(() => expect(board.viewport.followTask.isRunning).toBe(false));
    return container.isTabBarVisible;
  };
  const shown: boolean[] = [];
  for (const [top, left] of [
    [50, 0],
    [101, 0],
    [95, 0],
    [84, 0],
    [84, 51],
    [600, 51],
    [300, 51],
    [400, 51],
  ] as const)
    shown.push(await isShownAt(top, left));
  expect(shown).toEqual([true, false, false, true, false, true, true, false]);

  leave?.();
  expect(container.isTabBarVisible).toBe(true);
});

// June 2026 begins on a Monday.
test.each([
  ['Friday to Monday', 5, 8, 1],
  ['Monday to the Friday before', 8, 5, -1],
  ['Monday to the Thursday of the next week', 1, 11, 8],
  ['Monday to the Monday two weeks on', 1, 15, 12],
  ['Saturday to Sunday', 6, 7, 0],
])('a project that skips weekends: %s', (_, from, to, expected) => {
  const june = (day: number) => `2026-06-${String(day).padStart(2, '0')}`;
  const skips = { skipSaturdays: true, skipSundays: true };

  expect(changeNewDaysOffset(june(from), june(to), skips)).toBe(expected);
  if (expected !== 0) expect(movedDay(june(from), expected, skips)).toBe(june(to));
});
