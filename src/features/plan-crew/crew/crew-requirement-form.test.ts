import { spawn } from '@core/tasks/spawn';
import { addDaysInZone, instantAt } from '@lib/dates/time-of-day';
import { startCrews } from '@testing/start-crews';
import { expect, test } from 'vitest';
import { CrewRequirementForm } from './crew-requirement-form';
import { setForeman } from './set-foreman';

test('an invalid form is not sent and does not count as saved; a refused one can be sent again', async () => {
  const { app, demo, targetRow } = await startCrews();
  const form = new CrewRequirementForm(app, 'equipment').stage({ jobProductionPlanId: targetRow.id });

  expect(await form.saveTask.perform()).toBeUndefined();
  expect(form.isShowingErrors).toBe(true);

  demo.faults.add({
    method: 'POST',
    path: '/v1/equipment-requirements',
    status: 422,
    detail: 'No',
    times: 1,
  });
  expect(await form.stage({ resourceClassificationId: '1' }).saveTask.perform()).toBeUndefined();
  expect(form.serverErrors).toMatchObject([{ detail: 'No' }]);

  const saved = await form.saveTask.perform();
  expect(targetRow.many('equipment-requirements').map(({ id }) => id)).toEqual([saved?.id]);
});

test('an end is brought within a day of the start, and what was not staged is kept', async () => {
  const { app, targetRow, place, hire, load } = await startCrews();
  const row = place(targetRow, hire('Laborer', 1), { note: 'Bring a rake', 'craft-class': 1 });
  const [requirement] = (await load()).labor;
  const start = requirement?.startAtEffective?.getTime() ?? 0;
  const form = new CrewRequirementForm(app, requirement ?? 'labor');

  const lengthFor = (hours: number) =>
    (Number(form.setEndAt(new Date(start + hours * 3_600_000)).valueOfAttr('endAt')) - start) / 3_600_000;

  expect([-20, 24, 81, 30].map(lengthFor)).toEqual([4, 0, 9, 6]);

  await form.saveTask.perform();
  expect(Date.parse(row.text('start-at'))).toBe(start);
  expect([row.text('note'), row.one('craft-class')?.id, row.flag('is-validating-overlapping')]).toEqual([
    'Bring a rake',
    '1',
    true,
  ]);
});

test("a start takes the end along once the plan's end no longer follows it", async () => {
  const { app, db, targetRow, place, hire, load } = await startCrews();
  place(targetRow, hire('Laborer', 1));
  const [requirement] = (await load()).labor;
  const newForm = () => new CrewRequirementForm(app, requirement ?? 'labor');
  const [start, end] = [Number(requirement?.startAtEffective), Number(requirement?.endAtEffective)];

  expect(
    newForm()
      .setStartAt(new Date(start + 60_000))
      .valueOfAttr('endAt'),
  ).toBeNull();
  const daysOn = (days: number) => newForm().setStartAt(addDaysInZone(start, days, db.calendar.zone));
  expect(daysOn(2).valueOfAttr('endAt')).toEqual(new Date(end + 2 * 86_400_000));

  // Moves the start back to before the day when the clocks change.
  const moved = daysOn(-69);
  expect(Number(moved.valueOfAttr('endAt')) - Number(moved.valueOfAttr('startAt'))).toBe(end - start);
});

test('chosen times go along with a plan that a colleague has moved since', async () => {
  const { app, db, targetRow, place, hire, load } = await startCrews();
  const rows = [1, 2].map((user) => place(targetRow, hire('Laborer', user)));
  const [ending, starting] = (await load()).labor.map((each) => new CrewRequirementForm(app, each));
  const on = (day: string, time: string) => instantAt(day, time, db.calendar.zone);
  ending?.setEndAt(on('2031-05-13', '18:00'));
  starting?.setStartAt(on('2031-05-13', '09:30'));

  targetRow.set({ 'start-on': '2031-05-15', 'explicit-job-site-start-time': '06:00' });
  for (const form of [ending, starting]) await form?.saveTask.perform({ throwErrors: true });

  const times = rows.map((row) => [row.text('start-at'), row.text('end-at')]);
  expect(times[0]).toEqual(['06:00', '18:00'].map((time) => on('2031-05-15', time).toISOString()));
  expect(times[1]?.[0]).toBe(on('2031-05-15', '09:30').toISOString());
});

test('an end that is chosen for times of its own goes along with them to the new day of the plan', async () => {
  const { app, db, targetRow, place, hire, load } = await startCrews();
  const on = (day: string, time: string) => instantAt(day, time, db.calendar.zone).toISOString();
  const timesOn = (day: string) => ({ 'start-at': on(day, '05:30'), 'end-at': on(day, '14:00') });
  const row = place(targetRow, hire('Laborer', 1), timesOn('2031-05-13'));
  const form = new CrewRequirementForm(app, (await load()).labor[0] ?? 'labor');
  form.setEndAt(new Date(on('2031-05-13', '18:00')));

  targetRow.set({ 'start-on': '2031-05-15' });
  row.set(timesOn('2031-05-15'));
  // The first try says that the end has changed.
  for (const _ of [1, 2]) await form.saveTask.perform();

  expect([row.text('start-at'), row.text('end-at')]).toEqual([
    on('2031-05-15', '05:30'),
    on('2031-05-15', '18:00'),
  ]);
});

test('a start after midnight stays on its day although the response to the first save is lost', async () => {
  const { app, db, demo, targetRow, place, hire, load } = await startCrews();
  const row = place(targetRow, hire('Laborer', 1));
  const startAt = instantAt('2031-05-14', '01:00', db.calendar.zone);
  const form = new CrewRequirementForm(app, (await load()).labor[0] ?? 'labor').setStartAt(startAt);

  demo.faults.add({ method: 'PATCH', path: '/v1/labor-requirements', drop: 'response', times: 1 });
  for (const _ of [1, 2]) await form.saveTask.perform();
  expect([row.text('start-at'), form.serverErrors]).toEqual([startAt.toISOString(), []]);
});

test('a foreman takes the open position; somebody who is none adds an open one', async () => {
  const { targetRow, place, hire, load } = await startCrews();
  const foreman = hire('Foreman', 1);
  place(targetRow, foreman, { resource: null });
  const { target } = await load();

  expect(await spawn(target, () => setForeman(target, '999'))).toBe(false);
  expect(await spawn(target, () => setForeman(target, '1'))).toBe(true);

  expect(targetRow.flag('is-managing-crew-requirements')).toBe(true);
  expect(targetRow.many('labor-requirements').map((row) => row.one('resource')?.id)).toEqual([
    foreman.id,
    undefined,
  ]);
});
