import { AppContext } from '@core/services/use-service';
import { addMove } from '@demo/domains/equipment-moves/add-trip';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { changeNewDaysOffset, movedDay } from '@records/plans/changes/days-offset';
import { render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { FRIDAY, startCrewBoard } from '@testing/start-crew-board';
import { expect, test, vi } from 'vitest';
import { CrewBoardContext } from '../board-context';
import { PlanMover } from './plan-mover';
import { ProjectShift } from './project-shift';

test('moving a whole project names whoever works elsewhere then, but not on plans that move along', async () => {
  const { app, board, db, start, ann, bob, planRow, planOn, place, planOf } = await startCrewBoard();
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

test('a dry run says nothing of choices that were made after it began, and an applied shift shows all the same', async () => {
  const { app, board, demo, db, start, planRow, planOf } = await startCrewBoard();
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

test('the plans move although the user leaves the board while the server checks them again', async () => {
  const { app, board, demo, db, start, planRow, planOf } = await startCrewBoard();
  planRow.set({ project: db.get('projects', 1) });
  await start();
  const shift = new ProjectShift(app, { board, plan: planOf(planRow), startOn: FRIDAY });
  shift.setUp();
  await shift.buildChangeSetTask.perform(false);

  shift.buildChangeSetTask.start(true);
  shift.destroy();
  await waitFor(() => {
    demo.finishWork();
    expect(planRow.text('start-on')).toBe(FRIDAY);
  });
});

test('the dialog stays open until the plans are sent, and still names the first day of those that moved', async () => {
  const { app, board, demo, db, start, planRow, planOf } = await startCrewBoard();
  planRow.set({ project: db.get('projects', 1) });
  await start();
  const user = userEvent.setup();
  const onClose = vi.fn<() => void>();
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <PlanMover plan={planOf(planRow)} row={null} onClose={onClose} />
      </CrewBoardContext>
    </AppContext>,
  );
  await user.click(await screen.findByRole('button', { name: 'Move the Whole Project…' }));
  await user.click(screen.getByRole('button', { name: /Friday, June 6/ }));
  await user.click(screen.getByRole('button', { name: 'Dry Run: 1 day later' }));
  await waitFor(() => {
    demo.finishWork();
    screen.getByRole('button', { name: 'Move 1 Plan' });
  });

  const respond = demo.faults.hold({ method: 'POST', path: '/v1/job-production-plan-change-sets' });
  await user.click(screen.getByRole('button', { name: 'Move 1 Plan' }));
  await user.click(screen.getByRole('button', { name: 'Close' }));
  expect(onClose).not.toHaveBeenCalled();

  respond();
  await waitFor(() => {
    demo.finishWork();
    expect(planOf(planRow).startOn).toBe(FRIDAY);
  });
  expect(screen.getByRole('combobox', { name: 'Plans from' })).toHaveTextContent('6/5/2031');
  await user.click(screen.getByRole('button', { name: 'Close' }));
  expect(onClose).toHaveBeenCalled();
});

test('a plan moves only to somebody who has a row, because the card may have to ask there', async () => {
  const { app, board, hire, start, ann, planRow, planOf, rowOf } = await startCrewBoard();
  hire('Lena').set({ organization: 'Broker|1' });
  await start();
  await app.use(LaborerLoader).forBranch('1').load();

  const user = userEvent.setup();
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <PlanMover plan={planOf(planRow)} row={rowOf(ann)} onClose={vi.fn<() => void>()} />
      </CrewBoardContext>
    </AppContext>,
  );
  await user.click(await screen.findByRole('combobox', { name: 'Foreman' }));
  await screen.findByRole('option', { name: /^Bob/ });
  expect(screen.queryByRole('option', { name: /^Lena/ })).toBeNull();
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
