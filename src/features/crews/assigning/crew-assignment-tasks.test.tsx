import { CrewRequirementForm } from '@features/plan-crew/crew/crew-requirement-form';
import { NotifyCrew } from '@features/plans/notify-crew/notify-crew';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startCrews } from '@testing/start-crews';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test } from 'vitest';
import { CrewAssignmentTasks } from './crew-assignment-tasks';

const LABOR = 'crew-assignment-only.labor-requirement';
const PLAN = 'crew-assignment-only.job-production-plan';
const WHOLE = { reload: true, include: 'resource,resource-classification,job-production-plan' };

test('a requirement is assigned in order, goes back to its holder when refused, and is unassigned', async () => {
  const { app, store, sourceRow, place, hire } = await startCrews();
  const [first, second, busy] = [hire('Flagger', 1), hire('Flagger', 2), hire('Flagger', 3)];
  const row = place(sourceRow, first, { resource: null });
  place(sourceRow, busy);

  const tasks = app.use(CrewAssignmentTasks);
  const requirement = await store.find(LABOR, row.id, WHOLE);

  await tasks.fetchAssignmentCandidatesForRequirement.perform(requirement);
  expect([first, busy].map(({ id }) => requirement.assignmentCandidates.includes(id))).toEqual([true, false]);

  tasks.assignRequirementTask.start(first, requirement);
  await tasks.assignRequirementTask.perform(second, requirement);
  expect(row.one('resource')).toBe(second);

  expect(await tasks.assignRequirementTask.perform(busy, requirement)).toBe(false);
  expect(requirement.resource?.nickname).toBe('Hand 2');
  expect(flashTexts(app).join()).toContain('must not overlap another active assignment');

  requirement.newResourceId = busy.id;
  expect(await requirement.checkAssignabilityTask.perform(0)).toBe(false);
  expect(await requirement.checkAssignabilityTask.perform(1)).toBe(true);

  await tasks.assignRequirementTask.perform(null, requirement);
  expect(row.one('resource')).toBeUndefined();
  expect(requirement.isAssigned).toBe(false);
});

test('a double booking is accepted for one person only, and whoever replaces them has to be free', async () => {
  const { app, store, sourceRow, place, hire } = await startCrews();
  const [kept, busy] = [hire('Flagger', 1), hire('Flagger', 2)];
  const rows = [1, 2].map(() => place(sourceRow, kept, { 'is-validating-overlapping': false }));
  place(sourceRow, busy);
  const [first, second] = await store.query(LABOR, { filter: { id: rows.map(({ id }) => id).join() } });
  assert(first && second);

  const tasks = app.use(CrewAssignmentTasks);
  await tasks.assignRequirementTask.perform(null, first);
  const form = new CrewRequirementForm(app, await store.find('labor-requirement', second.id));
  await form.stage({ resourceId: null }).saveTask.perform({ throwErrors: true });

  for (const requirement of [first, second]) {
    await tasks.fetchAssignmentCandidatesForRequirement.perform(requirement);
    expect(requirement.assignmentCandidates).not.toContain(busy.id);
  }
});

test('nobody is taken off a requirement to whom a colleague has just given it', async () => {
  const { app, store, clock, sourceRow, place, hire } = await startCrews();
  const [theirs, ours] = [hire('Flagger', 1), hire('Flagger', 2)];
  const row = place(sourceRow, ours);
  const requirement = await store.find(LABOR, row.id, WHOLE);

  row.set({ resource: theirs });
  clock.advance(60_000);

  expect(await app.use(CrewAssignmentTasks).assignRequirementTask.perform(null, requirement)).toBe(false);
  expect(row.one('resource')).toBe(theirs);
  expect(requirement.resource?.id).toBe(theirs.id);
  expect(flashTexts(app)).toEqual(["The position is now somebody else's. Nothing was changed."]);
});

test('a plan whose crew was switched off shows whoever fills one of its open places', async () => {
  const { app, store, sourceRow, place, hire } = await startCrews();
  const worker = hire('Flagger', 1);
  const row = place(sourceRow, worker, { resource: null });
  sourceRow.set({ 'is-managing-crew-requirements': false });
  const requirement = await store.find(LABOR, row.id, WHOLE);

  expect(await app.use(CrewAssignmentTasks).assignRequirementTask.perform(worker, requirement)).toBe(true);
  expect(row.one('resource')).toBe(worker);
  expect(sourceRow.flag('is-managing-crew-requirements')).toBe(true);
});

test('somebody with a time sheet keeps their place, also if its hours were entered until the planned end', async () => {
  const { app, store, db, sourceRow, place, hire } = await startCrews();
  const [worker, other] = [hire('Flagger', 1), hire('Flagger', 2)];
  const row = place(sourceRow, worker);
  const requirement = await store.find(LABOR, row.id, WHOLE);
  db.add('time-sheets', { subject: row, status: 'editing', 'end-at': db.calendar.minutesAfter(60) });

  expect(await app.use(CrewAssignmentTasks).assignRequirementTask.perform(other, requirement)).toBe(false);
  expect(row.one('resource')).toBe(worker);
  expect(flashTexts(app)).toEqual([
    'The position is now closed by its time sheet. Add another position for the replacement. Nothing was changed.',
  ]);
});

test('whoever replaces somebody during the work is told to keep the hours of the one who left', async () => {
  const { app, store, db, sourceRow, place, hire } = await startCrews();
  const [worker, other] = [hire('Flagger', 1), hire('Flagger', 2)];
  const [before, start, end] = [-400, -60, 300].map((minutes) => db.calendar.minutesAfter(minutes));
  const row = place(sourceRow, worker, { 'start-at': start, 'end-at': end });
  const past = place(sourceRow, hire('Flagger', 3), { 'start-at': before, 'end-at': start });

  for (const { id } of [row, past])
    await app
      .use(CrewAssignmentTasks)
      .assignRequirementTask.perform(other, await store.find(LABOR, id, WHOLE));
  const form = new CrewRequirementForm(app, await store.find('labor-requirement', row.id));
  await form.stage({ resourceId: null }).saveTask.perform({ throwErrors: true });

  expect(row.one('resource')).toBeUndefined();
  expect(flashTexts(app)).toEqual([
    expect.stringMatching(/^If Hand 1 has worked here/),
    expect.stringMatching(/^If Hand 2 has worked here/),
  ]);
});

test("a cell holds a plan once, on the day of the plan's zone, until the plan moves", async () => {
  const { store, sourceRow, place, hire } = await startCrews();
  const laborer = hire('Flagger', 1);
  const lateEvening = { 'start-at': '2031-05-13T04:30:00Z' };
  const rows = [place(sourceRow, laborer, lateEvening), place(sourceRow, laborer, lateEvening)];

  const load = () =>
    store.query(LABOR, { filter: { job_production_plan: sourceRow.id }, include: WHOLE.include });
  const cell = (day: string) =>
    store
      .peek(`${LABOR}-date-context`, `${laborer.one('labor-classification')?.id}-${laborer.id}-${day}`)
      ?.jobProductionPlans.map(({ id }) => id);
  const plansOn = (day: string) => store.peek('crew-assignment-only.date', day)?.jobProductionPlans.length;

  await load();
  expect([cell('2031-05-12'), plansOn('2031-05-12')]).toEqual([[sourceRow.id], 1]);

  sourceRow.set({ 'start-on': '2031-05-20' });
  for (const row of rows) row.set({ 'start-at': null });
  await load();
  expect([cell('2031-05-12'), cell('2031-05-20')]).toEqual([[], [sourceRow.id]]);
  expect([plansOn('2031-05-12'), plansOn('2031-05-20')]).toEqual([0, 1]);
});

test('an action item is overdue only after its due day, and a deleted one is neither overdue nor open', async () => {
  const { store, db } = await startCrews();
  const dueIn = (days: number, values = {}) =>
    store.find(
      'crew-assignment-only.action-item',
      db.add('action-items', { 'due-on': db.calendar.day(days), ...values }).id,
    );

  expect([(await dueIn(-1)).isOverdue, (await dueIn(0)).isOverdue]).toEqual([true, false]);
  expect(await dueIn(-1, { 'deleted-at': db.calendar.now })).toMatchObject({
    isOpen: false,
    isOverdue: false,
  });
});

test('notifying names a job that is on hold or not approved, is switched for all day jobs at once, and shows a refused plan as it is on the server', async () => {
  const { show, user, store, demo } = await startPiece();
  const rows = demo.db.all('job-production-plans').slice(0, 3);
  for (const [index, row] of rows.entries())
    row.set({ 'is-notifying-crew': false, 'start-time': index === 2 ? '21:00' : '07:00' });
  rows[0]?.set({ status: 'approved', 'is-on-hold': true });
  rows[1]?.set({ status: 'submitted' });

  const plans = await store.query(PLAN, {
    filter: { id: rows.map(({ id }) => id).join() },
    include: 'labor-requirements,equipment-requirements',
  });
  show(<NotifyCrew plans={plans} />);
  expect(screen.getAllByText('On hold')).toHaveLength(1);
  expect(screen.getAllByText('Submitted')).toHaveLength(1);

  demo.faults.add({
    method: 'PATCH',
    path: `/v1/job-production-plans/${rows[1]?.id}`,
    status: 422,
    detail: 'Locked',
  });
  await user.click(screen.getByRole('switch', { name: 'Notify the crews of all day jobs' }));
  await screen.findByText('Locked');

  await waitFor(() => expect(plans.map((plan) => plan.isNotifyingCrew)).toEqual([true, false, false]));
  expect(rows.map((row) => row.flag('is-notifying-crew'))).toEqual([true, false, false]);
});
