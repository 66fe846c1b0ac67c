import type { Row } from '@demo/database/row';
import { CrewClashes } from '@features/plans/crew-clashes/crew-clashes';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Container } from '@session/layout/container';
import { waitFor } from '@testing-library/react';
import { FRIDAY, NEXT_THURSDAY, startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { assert, expect, test } from 'vitest';

test('a plan whose foreman has left does not vanish with him', async () => {
  const { app, board, start, ann, object } = await startCrewBoard();
  ann.set({ 'is-active': false });
  await start();

  expect(board.cells.unassignedOn(THURSDAY).map(({ label }) => label)).toEqual(['Elm Court']);
  const [place] = object().requirements;
  assert(place);
  expect(app.use(CrewClashes).of(place, board.absences.all)).toEqual(['No longer active']);
});

test('whoever was booked twice, or works while away, stays marked on both plans', async () => {
  const { app, db, board, start, ann, planRow, planOn, place, rowOf, planOf } = await startCrewBoard();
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
  const away = 'Away 8:00 AM - 9:00 AM CDT: Dentist';
  await waitFor(() => expect([marks(planRow), marks(ash)]).toEqual([[], [away]]));

  const object = board.objects.of(planOf(planRow));
  await object.move.moveJobTask.perform(FRIDAY, rowOf(ann), false);
  expect(object.move.consentLabel).toBe('Book Them Twice');

  await object.move.onConfirmTask.perform();
  expect([marks(planRow), marks(ash)]).toEqual([
    ['Also on Ash Road', away],
    ['Also on Elm Court', away],
  ]);
});

test('whoever returns to the board sees where colleagues have put people meanwhile', async () => {
  const { app, start, ann, bob, requirement, cell } = await startCrewBoard();
  await start();
  expect([cell(ann, THURSDAY), cell(bob, THURSDAY)]).toEqual([['Elm Court'], []]);

  requirement.set({ resource: bob });
  app.use(IdleDetector).returnCount += 1;
  await waitFor(() => expect([cell(ann, THURSDAY), cell(bob, THURSDAY)]).toEqual([[], ['Elm Court']]));
});

test('a classification whose people have all left shows them, also when the address names it', async () => {
  const { db, board, start, hire } = await startCrewBoard();
  const trade = db.add('labor-classifications', { name: 'Raker' });
  const left = hire('Cy').set({ 'labor-classification': trade, 'is-active': false });
  board.screen.classification = trade.id;
  await start();

  await waitFor(() => expect(board.rows.crews.map(({ id }) => id)).toEqual([left.id]));
});

test('a plan that moves shows on the row of its project, once', async () => {
  const { db, board, start, object, planOf, planRow } = await startCrewBoard({ project: 1 });
  assert(db.get('projects', 1));
  board.screen.context = 'project';
  await start();
  await board.projects.fetchProjectsTask.wait();

  const row = board.projects.projects.find(({ id }) => id === '1');
  assert(row);
  await object().move.moveJobTask.perform(FRIDAY, row, true);
  expect(board.cells.plansIn(row, FRIDAY)).toEqual([planOf(planRow)]);
});

test('more days fill the board, which was measured for fewer', async () => {
  const { board } = await startCrewBoard();
  const box = document.createElement('div');
  Object.defineProperty(box, 'clientWidth', { value: 1400 });
  board.screen.changeParam('endOn', FRIDAY);
  board.viewport.follow(box);

  board.screen.changeParam('endOn', NEXT_THURSDAY);
  expect(board.viewport.visibleDays).toHaveLength(8);
});

test('reading on hides the tab bar, turning back or the last row shows it, and so does leaving the board', async () => {
  const { app, board } = await startCrewBoard();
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
