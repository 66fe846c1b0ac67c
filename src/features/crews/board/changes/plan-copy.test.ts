import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FRIDAY, NEXT_THURSDAY, startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { expect, test } from 'vitest';
import { DayCopies } from '../dialogs/day-copies';

test('a copy stays when its new foreman is busy, and says that he was not assigned', async () => {
  const { db, start, bob, planOn, place, rowOf, object, messages } = await startCrewBoard();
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
  const { start, ann, bob, rowOf, object, cell } = await startCrewBoard();
  await start();

  await object().copy.duplicatePlanTask.perform(FRIDAY, rowOf(bob));
  expect([cell(ann, THURSDAY), cell(ann, FRIDAY), cell(bob, FRIDAY)]).toEqual([
    ['Elm Court'],
    [],
    ['Elm Court'],
  ]);
});

test('the copy of a night job with a start after midnight falls into that night, not on the morning before', async () => {
  const { app, board, db, start, planRow, planOf } = await startCrewBoard({ 'start-time': '20:00' });
  await start();

  const copies = new DayCopies(app, { board, plan: planOf(planRow) });
  await copies.duplicateMultipleDaysTask.perform([FRIDAY], false, '00:30');
  const [copy] = db.where('job-production-plans', { template: planRow });
  expect([copy?.text('start-on'), copy?.text('explicit-job-site-start-on')]).toEqual([FRIDAY, '2031-06-07']);
});

test('a copy comes without its shifts where the branch leaves them out of copies', async () => {
  const { app, db, start, planRow, object } = await startCrewBoard();
  db.add('job-schedule-shifts', { job: planRow.one('zombie-job'), 'start-at': planRow.get('start-at') });
  db.get('broker-settings', 1).set({ 'default-duplicate-plan-shifts': false });
  await app.use(NavHierarchy).branch?.reload();
  await start();

  await object().copy.duplicatePlanTask.perform(FRIDAY, null);
  const copy = db.where('job-production-plans', { template: planRow }).at(-1);
  expect([copy?.text('start-on'), copy?.many('job-schedule-shifts')]).toEqual([FRIDAY, []]);
});

test('a plan whose copy got no response is copied only once, from its card and from the dialog', async () => {
  const { app, board, demo, db, start, planRow, planOf, object } = await startCrewBoard();
  await start();
  const { copy } = object();
  const copies = new DayCopies(app, { board, plan: planOf(planRow) });
  const days = () =>
    db.where('job-production-plans', { template: planRow }).map((row) => row.text('start-on'));
  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-dupl', drop: 'response', times: 2 });

  await copy.duplicatePlanTask.perform(FRIDAY, null);
  expect([copy.isRefused, days()]).toEqual([false, [FRIDAY]]);
  expect(await copies.duplicateMultipleDaysTask.perform([NEXT_THURSDAY], false, null)).toEqual([]);
  expect(days()).toEqual([FRIDAY, NEXT_THURSDAY]);
});

test('a copy that is refused for a double booking can be made without those people', async () => {
  const { db, start, ann, planOn, place, object } = await startCrewBoard();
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
  const { demo, db, start, planRow, object } = await startCrewBoard();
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
