import { Router } from '@core/router/router';
import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { FRIDAY, NEXT_THURSDAY, startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { Confirm } from '@ui/overlays/confirm';
import { assert, expect, test } from 'vitest';
import { ProjectShift } from '../dialogs/project-shift';
import { isCrewRow } from '../rows/row-rules';

const settled = (object: { isWorking: boolean }) => waitFor(() => expect(object.isWorking).toBe(false));

test('a plan moves a day and to another foreman at once, and a reload agrees', async () => {
  const { board, start, ann, bob, planRow, requirement, rowOf, object, cell } = await startCrewBoard();
  await start();
  expect(cell(ann, THURSDAY)).toEqual(['Elm Court']);

  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false, rowOf(ann));
  await settled(object());

  const shown = () => [cell(ann, THURSDAY), cell(ann, FRIDAY), cell(bob, FRIDAY)];
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, bob]);
  expect(shown()).toEqual([[], [], ['Elm Court']]);

  board.reload();
  await board.plans.fetchPlansTask.wait();
  expect(shown()).toEqual([[], [], ['Elm Court']]);
});

test.each([
  [false, FRIDAY],
  [true, THURSDAY],
])('a plan without a start time whose schedule is locked (%s) is then on %s', async (isLocked, day) => {
  const values = { 'start-time': null, 'is-schedule-locked': isLocked };
  const { start, ann, planRow, rowOf, object } = await startCrewBoard(values);
  await start();

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  await settled(object());

  expect([object().move.errors.length > 0, planRow.text('start-on')]).toEqual([isLocked, day]);
});

test.each([
  ['cost somebody their place', true],
  ['book somebody twice whose place accepts that since an earlier move', false],
])('a move that would %s names the clash, and waits for the user', async (_, isValidating) => {
  const { start, ann, bob, planRow, requirement, planOn, place, rowOf, object } = await startCrewBoard();
  requirement.set({ 'is-validating-overlapping': isValidating });
  place(planOn(FRIDAY, { 'job-name': 'Oak Lane' }), bob);
  place(planOn(FRIDAY, { 'job-name': 'Ash Road' }), ann);
  await start();

  await object().move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect(object().move.objections).toEqual(['Ann is booked or away on that day']);

  // Bob takes Ann's place, so only Bob's other work matters.
  await object().move.moveJobTask.perform(FRIDAY, rowOf(bob), false, rowOf(ann));
  expect(object().move.objections).toEqual([expect.stringContaining('Bob is on Oak Lane until')]);
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([THURSDAY, ann]);

  await object().move.onConfirmTask.perform();
  expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, bob]);
});

test('a move goes on although the user leaves the board while the server checks it', async () => {
  const { board, start, ann, bob, planRow, requirement, rowOf, object } = await startCrewBoard();
  await start();

  object().move.moveJobTask.start(FRIDAY, rowOf(bob), false, rowOf(ann));
  board.destroy();
  await waitFor(() => expect([planRow.text('start-on'), requirement.one('resource')]).toEqual([FRIDAY, bob]));
});

test('a user who leaves the board at once reads what speaks against the move', async () => {
  const { board, start, ann, planRow, planOn, place, rowOf, object, messages } = await startCrewBoard();
  place(planOn(FRIDAY, { 'job-name': 'Ash Road' }), ann);
  await start();

  object().move.moveJobTask.start(FRIDAY, rowOf(ann), false);
  board.destroy();
  await waitFor(() => expect(messages()).toEqual(['Ann is booked or away on that day']));
  expect(planRow.text('start-on')).toBe(THURSDAY);
});

test('a refused double booking leaves the place as it was, so that the next one asks, too', async () => {
  const { app, demo, start, ann, bob, requirement, rowOf, object } = await startCrewBoard();
  const { db } = demo;
  requirement.set({ 'is-validating-overlapping': true });
  db.add('resource-unavailabilities', {
    resource: bob.one('user'),
    'start-at': db.calendar.at(THURSDAY, '00:00'),
    'end-at': db.calendar.at(FRIDAY, '00:00'),
  });
  await start();
  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), false);

  // The user agrees to a double booking, but the server gives no work to a person who is away.
  await object().move.onConfirmTask.perform();
  expect(flashTexts(app)).toEqual([expect.stringContaining('must not be unavailable')]);
  expect([requirement.one('resource'), requirement.flag('is-validating-overlapping')]).toEqual([ann, true]);
});

test('a move that failed before anybody knew its cost can be tried again', async () => {
  const { demo, start, ann, planRow, rowOf, object } = await startCrewBoard();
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
  const { start, ann, planRow, rowOf, object } = await startCrewBoard();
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
  const { app, db, board, start, ann, planRow, rowOf, object, planOf } = await startCrewBoard({ project: 1 });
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

test('a plan that nobody leads yet asks where it is going, and does not vanish with its question', async () => {
  const { demo, board, start, planOn, planOf } = await startCrewBoard();
  const oak = planOn(THURSDAY, { 'job-name': 'Oak Lane' });
  planOn(FRIDAY, { 'job-name': 'Ash Road', 'start-time': '05:00' });
  await start();
  const shown = () =>
    [THURSDAY, FRIDAY].map((day) => board.cells.unassignedOn(day).map(({ label }) => label));
  expect(shown()).toEqual([['Oak Lane'], ['Ash Road']]);

  demo.faults.add({ method: 'POST', status: 422, detail: 'Locked', times: 1 });
  const { move } = board.objects.of(planOf(oak));
  await move.moveJobTask.perform(FRIDAY, null, false);
  expect([shown(), move.errors.length]).toEqual([[[], ['Oak Lane', 'Ash Road']], 1]);

  await move.tryAgainTask.perform();
  await settled(move);
  expect([oak.text('start-on'), shown()]).toEqual([FRIDAY, [[], ['Ash Road', 'Oak Lane']]]);
});

test('a place that a colleague fills while the card asks is not taken from them, although the board has polled', async () => {
  const { board, start, bob, hire, planRow, requirement, planOn, place, rowOf, object, messages } =
    await startCrewBoard();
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

test('in the dialog of a row, only the one on that row is replaced', async () => {
  const { start, hire, ann, bob, planRow, requirement, place, rowOf, object } = await startCrewBoard();
  const [second, carl] = [place(planRow, bob), hire('Carl')];
  await start();

  await object().move.moveJobTask.perform(THURSDAY, rowOf(carl), false, rowOf(bob));
  await settled(object());
  expect([requirement.one('resource'), second.one('resource')]).toEqual([ann, carl]);
});

test('a card that is dragged to another row takes the place of the row that it leaves, not that of a colleague', async () => {
  const { db, board, start, hire, ann, bob, planRow, place, rowOf, planOf, object } = await startCrewBoard();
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

test('a colleague who has no row on the board loses their place to another only once the user agrees', async () => {
  const { start, ann, bob, requirement, rowOf, object } = await startCrewBoard();
  ann.set({ organization: 'Broker|1' });
  await start();

  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), false, null);
  expect([object().move.objections, object().move.consentLabel]).toEqual([
    ['Ann has this place'],
    'Replace Them',
  ]);
  expect(requirement.one('resource')).toBe(ann);

  await object().move.onConfirmTask.perform();
  expect([requirement.one('resource'), requirement.flag('is-validating-overlapping')]).toEqual([bob, true]);
});

test('a foreman who has left is replaced, not the colleague who is on the plan with them', async () => {
  const { start, hire, ann, bob, planRow, place, rowOf, object } = await startCrewBoard();
  const left = place(planRow, hire('Cy').set({ 'is-active': false }));
  await start();

  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), false, null);
  await settled(object());
  expect([left.one('resource'), planRow.many('labor-requirements.resource')]).toEqual([bob, [ann, bob]]);
});

test('an open place that has not loaded yet is filled before a new one is made or a colleague loses theirs', async () => {
  const { board, start, ann, bob, planOn, place, rowOf, planOf } = await startCrewBoard();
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
  const { start, ann, requirement, rowOf, object, cell } = await startCrewBoard({
    'is-managing-crew-requirements': false,
  });
  await start();

  await object().move.unassignTask.perform(rowOf(ann));
  expect([cell(ann, THURSDAY), object().move.isAwaitingConsent]).toEqual([['Elm Court'], true]);

  await object().move.onConfirmTask.perform();
  expect([requirement.one('resource'), cell(ann, THURSDAY)]).toEqual([undefined, []]);
});

test('on a plan that did not manage its crew, a new foreman is not checked for overlaps', async () => {
  const { start, ann, bob, requirement, rowOf, object } = await startCrewBoard({
    'is-managing-crew-requirements': false,
  });
  await start();

  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), false, rowOf(ann));
  await object().move.onConfirmTask.perform();
  expect([requirement.one('resource'), requirement.flag('is-validating-overlapping')]).toEqual([bob, false]);
});

test('along its own row a plan keeps that foreman, and takes no place from a colleague', async () => {
  const { start, bob, planRow, requirement, place, rowOf, object, ann } = await startCrewBoard();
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

test('a machine joins by a requirement of its own, and stays while a lowboy is to bring it', async () => {
  const { app, db, board, start, planRow, requirement, object, ann } = await startCrewBoard();
  const machine = db.where('equipments', { organization: 'Customer|1' })[0];
  assert(machine);
  // The classifications of people and of machines are numbered apart, so both kinds can have the same id.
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

  const [need] = planRow.many('equipment-requirements');
  db.add('equipment-movement-requirements', { equipment: machine, 'inbound-requirement': need });
  if (isCrewRow(row)) await object().move.unassignTask.perform(row);
  await settled(object());
  expect(need?.one('resource')).toBe(machine);
  expect(flashTexts(app).at(-1)).toMatch(/^Cannot unassign resource because it is assigned to a movement/);
});

test('a draft stands in its new place until it is committed, and is gone from there once it is dropped', async () => {
  const { start, ann, bob, planRow, rowOf, object, cell } = await startCrewBoard();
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
  const { app, start, bob, rowOf, object, cell } = await startCrewBoard();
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
  const { board, start, ann, planRow, planOn, place, rowOf, planOf, object } = await startCrewBoard();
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
  const { board, start, ann, planRow, rowOf, object } = await startCrewBoard();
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
  } = await startCrewBoard();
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
