import { spawn } from '@core/tasks/spawn';
import type { Row, Values } from '@demo/database/row';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addMove, addTrip, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addDays } from '@lib/dates/day';
import { timeOf } from '@lib/dates/time-of-day';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { assert, expect, test, vi } from 'vitest';
import { DayMove } from './day-move';
import { moveUntimedPlan } from './move-untimed-plan';
import { ScheduleChangeForm } from './schedule-change-form';
import { stepsFor, successMessage } from './schedule-change-rules';
import { ShiftMove } from './shift-move';

async function startForm(values: Values) {
  const { app, demo, store } = await startSession();
  const row = addPlan(demo.db.get('job-sites', 1), values);
  const plan = await store.find('job-production-plan', row.id);
  const afterChange = vi.fn<() => void>();
  const form = new ScheduleChangeForm(app, { plan, afterChange, onClose: () => {} });

  form.setUp();
  return { demo, row, form, afterChange, messages: () => flashTexts(app) };
}

test.each([
  ['both', 60, 60, ['both 60']],
  ['both', 60, 120, ['material_site 60', 'job_site 120']],
  ['both', 0, 120, ['job_site 120']],
  ['material_site', 60, 120, ['material_site 60']],
] as const)('%s by %i and %i is %j', (kind, material, job, steps) => {
  expect(stepsFor(kind, material, job).map((step) => `${step.timeKind} ${step.offsetSeconds}`)).toEqual(
    steps,
  );
});

test.each([
  [false, false, ' (including all related trucker shifts and crew requirements)'],
  [true, false, ' (including all related crew requirements)'],
  [true, true, ''],
])('skipping shifts %s and crews %s', (skipUpdateShifts, skipUpdateCrewRequirements, ending) => {
  expect(successMessage({ skipUpdateShifts, skipUpdateCrewRequirements })).toBe(
    `The schedule was changed${ending}`,
  );
});

test('a shift that moves keeps the window of starts that a colleague gives it meanwhile', async () => {
  const { demo, store } = await startSession();
  const row = addWorkingShift(demo.db, '2031-05-14T12:00:00.000Z').shift.one('job-schedule-shift');
  const move = new ShiftMove([await store.find('job-schedule-shift', row?.id ?? '')]);

  row?.set({ 'start-at-max': '2031-05-14T14:00:00.000Z' });
  await spawn(store, () => move.save(60));
  expect(row?.text('start-at')).toBe('2031-05-14T13:00:00.000Z');
  expect(row?.text('start-at-max')).toBe('2031-05-14T14:00:00.000Z');
});

test('when the second of two changes is refused, a retry does not make the first again', async () => {
  const { demo, row, form, messages } = await startForm({
    'start-time': '06:00',
    'explicit-job-site-start-time': '07:00',
  });
  const times = () => [row.text('start-time'), row.text('explicit-job-site-start-time')];
  const at = (time: string) => new Date(demo.db.calendar.at(row.text('start-on'), time));

  form.starts.materialSiteStartAt = at('08:00');
  form.starts.jobSiteStartAt = at('07:30');
  await form.changeTask.perform();

  // The change was refused before anything was stored.
  expect(times()).toEqual(['06:00', '07:00']);
  expect(messages()).toEqual(['The job site cannot start before the material site.']);

  form.starts.jobSiteStartAt = at('09:30');
  // Refuses the fifth request, which comes after three dry runs and the first change.
  demo.faults.add({ method: 'POST', path: 'schedule-changes', status: 422, after: 4, times: 1 });
  await form.changeTask.perform();
  expect(times()).toEqual(['08:00', '07:00']);
  await form.changeTask.perform();

  expect(times()).toEqual(['08:00', '09:30']);
});

test('two starts move earlier by different amounts, the second beyond where the first still stands', async () => {
  const { demo, row, form, messages } = await startForm({
    'start-time': '07:00',
    'explicit-job-site-start-time': '08:00',
  });
  const at = (time: string) => new Date(demo.db.calendar.at(row.text('start-on'), time));
  const times = () => [row.text('start-time'), row.text('explicit-job-site-start-time')];
  const laborer = demo.db.get('laborers', 1);
  const elsewhere = addPlan(demo.db.get('job-sites', 1), { 'start-on': row.text('start-on') });
  for (const [plan, from, to] of [
    [row, '08:00', '12:00'],
    [elsewhere, '06:00', '07:00'],
  ] as const)
    demo.db.add('labor-requirements', {
      'job-production-plan': plan,
      'is-validating-overlapping': true,
      'start-at': at(from).toISOString(),
      'end-at': at(to).toISOString(),
      resource: laborer,
    });
  for (const site of ['MaterialSite|1', row.one('job-site')?.reference])
    demo.db.add('job-schedule-shifts', {
      job: row.one('zombie-job'),
      'start-at': at('08:00').toISOString(),
      'start-site': site,
    });

  form.starts.materialSiteStartAt = at('05:00');
  form.starts.jobSiteStartAt = at('04:00');
  await form.changeTask.perform();
  expect(messages()).toEqual(['The job site cannot start before the material site.']);
  expect(times()).toEqual(['07:00', '08:00']);

  form.starts.jobSiteStartAt = at('06:30');
  await form.previewTask.perform();
  const shown = form.scheduleChanges?.map(({ class_name, before, after }) => [
    class_name,
    ...[before, after].map((instant) => timeOf(instant ?? '', form.timeZoneId)),
  ]);
  expect(shown?.toSorted()).toEqual([
    ['JobProductionPlan', '07:00', '05:00'],
    ['JobProductionPlan', '08:00', '06:30'],
    ['JobScheduleShift', '08:00', '06:00'],
    ['JobScheduleShift', '08:00', '06:30'],
    ['LaborRequirement', '08:00', '06:30'],
  ]);
  expect(form.losses).toEqual([laborer.text('nickname')]);

  await form.changeTask.perform();
  expect(times()).toEqual(['05:00', '06:30']);
});

test('a first job-site start is saved by a change, and not by its preview', async () => {
  const { demo, row, form } = await startForm({ 'start-time': null });

  form.setTimeKind('job_site');
  form.starts.jobSiteStartAt = form.starts.initializedMaterialSiteStartAt;

  await form.previewTask.perform();
  expect([form.scheduleChanges?.length, row.text('explicit-job-site-start-time')]).toEqual([1, '']);

  form.starts.jobSiteStartAt = new Date(demo.db.calendar.at(row.text('start-on'), '09:00'));
  expect(form.scheduleChanges).toBeNull();

  await form.changeTask.perform();
  expect(row.text('explicit-job-site-start-time')).toBe('09:00');
});

test('a plan without a start is given the proposed one, and its screen is told', async () => {
  const { row, form, afterChange } = await startForm({ 'start-time': null });

  form.setTimeKind('material_site');
  await form.initializeMaterialSiteStartAtAndSaveTask.perform();

  expect(row.text('start-time')).toBe('07:00');
  expect(form.starts.materialSiteStartAt?.toISOString()).toBe(row.text('start-at'));
  expect(afterChange).toHaveBeenCalledOnce();
});

test('"Shifts Only" leaves the plan where it is, and moves by days on the clock', async () => {
  const { demo, row, form } = await startForm({ 'start-on': '2026-10-30', 'start-time': '06:00' });
  const shift = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': row.get('start-at'),
  });

  form.setTimeKind('shifts_only');
  form.offsetMinutes = 3 * 1440 + 30;
  await form.changeTask.perform();

  expect([row.text('start-on'), row.text('start-time')]).toEqual(['2026-10-30', '06:00']);
  expect(shift.text('start-at')).toBe('2026-11-02T12:30:00.000Z');
});

test.each([
  ['check in again', undefined, 0, 'who had checked in already'],
  ['are spoken of when it is unknown who has checked in', 422, 1, 'They still count as arrived'],
])('drivers whose shifts go to another day without their plan %s', async (_, status, count, notice) => {
  const { demo, row, form, messages } = await startForm({ 'start-time': '12:00' });
  const { db } = demo;
  const job = row.one('zombie-job');
  const shift = db.add('tender-job-schedule-shifts', {
    tender: db.add('broker-tenders', { job, buyer: 'Broker|1', seller: 'Trucker|1', status: 'accepted' }),
    'job-schedule-shift': db.add('job-schedule-shifts', { job, 'start-at': row.get('start-at') }),
  });
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  if (status) demo.faults.add({ method: 'GET', path: /job-schedule-shifts\?.*service-events/, status });

  form.setTimeKind('shifts_only');
  form.offsetMinutes = 1440;
  await form.changeTask.perform();

  expect(shift.many('service-events')).toHaveLength(count);
  expect(messages().join()).toContain(notice);
});

test('a driver who was due at six keeps the check-in when a plan without a start time is put off before seven', async () => {
  const { app, demo, store, clock } = await startSession();
  clock.advance(-190 * 60_000);
  const { calendar } = demo.db;
  const { plan, shift } = addWorkingShift(demo.db, calendar.at(0, '06:00'));
  plan.set({ 'start-time': null });
  demo.db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });

  const record = await store.find('job-production-plan', plan.id);
  await spawn(app, () => moveUntimedPlan(record, calendar.day(1)));

  expect([plan.text('start-on'), shift.many('service-events').length]).toEqual([calendar.day(1), 1]);
});

test.each(['material_site', 'advanced'] as const)(
  'a change of the kind "%s" that was stored without a response is not made again by a retry',
  async (kind) => {
    const { demo, row, form } = await startForm({ 'start-on': '2026-10-30', 'start-time': '06:00' });

    form.setTimeKind(kind);
    if (kind === 'advanced') form.offsetMinutes = 3 * 1440 + 120;
    else form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at('2026-11-02', '08:00')));
    // Because the clocks change, three dry runs come first.
    const body = JSON.stringify({ data: { type: 'job-production-plan-schedule-changes', id: '99' } });
    demo.faults.add({ method: 'POST', status: 201, times: 3, body });
    demo.faults.add({ method: 'POST', status: 502, times: 1 });
    await form.changeTask.perform();

    row.set({ 'start-on': '2026-11-02', 'start-time': '08:00' });
    await form.changeTask.perform();

    expect([row.text('start-on'), row.text('start-time')]).toEqual(['2026-11-02', '08:00']);
  },
);

test('a change whose response was lost counts as done if the plan has moved, and the lowboys follow', async () => {
  const day = '2026-06-11';
  const { demo, row, form, messages } = await startForm({ 'start-on': day, 'start-time': '07:00' });
  const { db, faults } = demo;
  const need = db.add('equipment-requirements', {
    'job-production-plan': row,
    'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
    resource: db.all('equipments')[0],
    'is-validating-overlapping': false,
  });
  const move = addMove(need, db.calendar.at(day, '04:00'));
  // The dry run passes.
  faults.add({ method: 'POST', path: 'schedule-changes', drop: 'response', after: 1, times: 1 });
  faults.add({ method: 'GET', path: 'schedule-changes', status: 404 });
  form.starts.setMaterialSiteStartAt(new Date(db.calendar.at(day, '09:00')));
  await form.changeTask.perform();

  expect(messages().join()).toContain('The schedule was changed');
  expect([row.text('start-time'), Date.parse(move.text('origin-at-min'))]).toEqual([
    '09:00',
    Date.parse(db.calendar.at(day, '06:00')),
  ]);
});

test('a safety meeting moves with its plan', async () => {
  const { demo, row, form } = await startForm({ 'start-time': '06:00' });
  const { calendar } = demo.db;
  const day = row.text('start-on');
  const meeting = demo.db.add('meetings', { 'start-at': calendar.at(day, '05:30') });
  row.set({ 'safety-meeting': meeting });

  form.starts.setMaterialSiteStartAt(new Date(calendar.at(addDays(day, 1), '06:00')));
  await form.changeTask.perform();
  expect(Date.parse(meeting.text('start-at'))).toBe(Date.parse(calendar.at(addDays(day, 1), '05:30')));
});

test('the chosen start holds although a colleague has moved the plan meanwhile', async () => {
  const { demo, row, form } = await startForm({ 'start-time': '06:00' });

  form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at(row.text('start-on'), '08:00')));
  row.set({ 'start-time': '07:00' });
  await form.changeTask.perform();

  expect(row.text('start-time')).toBe('08:00');
});

test('two colleagues who both put a plan off by three hours do not put it off by six', async () => {
  const { row, form, messages } = await startForm({ 'start-on': '2026-10-30', 'start-time': '06:00' });

  form.setTimeKind('advanced');
  form.offsetMinutes = 180;
  await form.previewTask.perform();
  row.set({ 'start-time': '09:00' });
  await form.changeTask.perform();
  expect([row.text('start-time'), form.scheduleChanges]).toEqual(['09:00', null]);
  expect(messages().join()).toContain('moved meanwhile, to Fri, Oct 30, 9:00 AM');

  await form.changeTask.perform();
  expect(row.text('start-time')).toBe('12:00');
});

test('a first load that moves before midnight leaves the job site on its day, if that does not follow', async () => {
  const { demo, row, form } = await startForm({
    'start-time': '00:30',
    'explicit-job-site-start-time': '01:30',
  });
  const day = row.text('start-on');

  form.starts.isKeepingOffset = false;
  form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at(addDays(day, -1), '23:30')));
  await form.changeTask.perform();

  expect([row.get('start-at'), row.get('job-site-start-at')]).toEqual([
    demo.db.calendar.at(addDays(day, -1), '23:30'),
    demo.db.calendar.at(day, '01:30'),
  ]);
});

test('a plan that only has a start at the job site takes the trucks that begin at the plant along', async () => {
  const { demo, row, form } = await startForm({
    'start-time': null,
    'explicit-job-site-start-time': '08:00',
  });
  const at = (time: string, days = 0) =>
    new Date(demo.db.calendar.at(addDays(row.text('start-on'), days), time));
  const shift = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': at('07:00').toISOString(),
    'start-site': 'MaterialSite|1',
  });
  const nextDay = at('07:00', 1);

  form.starts.jobSiteStartAt = at('08:00', 1);
  await form.changeTask.perform();

  expect(new Date(shift.text('start-at'))).toEqual(nextDay);
});

test('a start that a colleague has moved meanwhile stays, if the user has changed only the other one', async () => {
  const { demo, row, form } = await startForm({
    'start-time': '06:00',
    'explicit-job-site-start-time': '07:00',
  });

  form.starts.jobSiteStartAt = new Date(demo.db.calendar.at(row.text('start-on'), '07:30'));
  row.set({ 'start-time': '05:00' });
  await form.changeTask.perform();

  expect([row.text('start-time'), row.text('explicit-job-site-start-time')]).toEqual(['05:00', '07:30']);
});

test.each([
  ['both', '06:00'],
  ['material_site', '07:00'],
] as const)('a plan that a colleague has just put off keeps its new day: %s', async (kind, jobSiteStart) => {
  const { demo, row, form } = await startForm({
    'start-time': '06:00',
    'explicit-job-site-start-time': '07:00',
  });
  const day = row.text('start-on');
  const newDay = addDays(day, 1);

  form.setTimeKind(kind);
  form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at(day, '05:00')));
  row.set({ 'start-on': newDay });
  await form.changeTask.perform();

  expect([row.get('start-at'), row.get('job-site-start-at')]).toEqual([
    demo.db.calendar.at(newDay, '05:00'),
    demo.db.calendar.at(newDay, jobSiteStart),
  ]);
});

test('a proposed start on the evening before the job site begins is saved for that day', async () => {
  const { row, form } = await startForm({
    'start-time': null,
    'explicit-job-site-start-time': '00:01',
    'start-site': 'MaterialSite|1',
  });
  const [day, jobSiteStart] = [row.text('start-on'), row.get('job-site-start-at')];
  const proposed = form.starts.initializedMaterialSiteStartAt;

  await form.initializeMaterialSiteStartAtAndSaveTask.perform();

  expect(row.text('start-on')).toBe(addDays(day, -1));
  expect([row.get('start-at'), row.get('job-site-start-at')]).toEqual([
    proposed?.toISOString(),
    jobSiteStart,
  ]);
});

test('a plan that has begun or is on a lineup says so before it leaves its day, and not when its hour is corrected', async () => {
  const { demo, row, form } = await startForm({ 'start-time': '06:00' });
  demo.db.add('material-unit-of-measure-quantities', {
    'material-transaction': demo.db.add('material-transactions', {
      'job-production-plan': row,
      status: 'accepted',
    }),
    'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Ton' })[0],
    quantity: 20,
  });
  demo.db.add('lineup-job-production-plans', { lineup: 1, 'job-production-plan': row });
  await form.plan.reload({ include: 'lineup-job-production-plan' });
  const startAt = (days: number, time: string) =>
    new Date(demo.db.calendar.at(addDays(row.text('start-on'), days), time));

  form.starts.setMaterialSiteStartAt(startAt(0, '08:00'));
  expect([form.workMoved, form.leavesLineup]).toEqual(['', false]);

  form.starts.setMaterialSiteStartAt(startAt(1, '06:00'));
  expect([form.workMoved, form.leavesLineup]).toEqual(['20 tons and any hours so far', true]);
});

test('whoever is booked at the new time is named by the preview, and stays on the crew', async () => {
  const { demo, row, form, messages } = await startForm({ 'start-time': '06:00' });
  const laborer = demo.db.get('laborers', 1);
  const nextDay = addDays(row.text('start-on'), 1);
  const elsewhere = addPlan(demo.db.get('job-sites', 1), { 'start-on': nextDay, 'start-time': '06:00' });
  const [place] = [row, elsewhere].map((plan) => addToCrew(plan, laborer));
  place?.set({ 'resource-classification': 1 });
  form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at(nextDay, '06:00')));
  await form.previewTask.perform();
  expect(form.losses).toEqual([laborer.text('nickname')]);

  await form.changeTask.perform();
  expect([row.text('start-on'), place?.one('resource')]).toEqual([nextDay, laborer]);
  expect(messages().join()).toMatch(new RegExp(`away at the new time:\\n.+: ${laborer.text('nickname')}`));
});

test.each([403, 500])('a plan moves although it is unknown who loses their place (%i)', async (status) => {
  const { demo, row, form } = await startForm({ 'start-time': '06:00' });
  const nextDay = addDays(row.text('start-on'), 1);
  const elsewhere = addPlan(demo.db.get('job-sites', 1), { 'start-on': nextDay, 'start-time': '06:00' });
  for (const plan of [row, elsewhere]) addToCrew(plan, demo.db.get('laborers', 1));
  demo.faults.add({ method: 'GET', path: /^\/v1\/(crew|labor)-requirements/, status });

  form.starts.setMaterialSiteStartAt(new Date(demo.db.calendar.at(nextDay, '06:00')));
  await form.previewTask.perform();
  expect(form.losses).toEqual(['Somebody on the crew']);

  await form.changeTask.perform();
  expect(row.text('start-on')).toBe(nextDay);
});

test.each([
  ['the clock', undefined, 259_200],
  ['the seconds that pass', '2026-11-02T11:00:00.000Z', 262_800],
])(
  'a plan keeps its hour across the clock change, if the server adds the offset to %s',
  async (_, after, sent) => {
    const { demo, row, form } = await startForm({ 'start-on': '2026-10-30', 'start-time': '06:00' });
    const type = 'job-production-plan-schedule-changes';
    const { db } = demo;
    const [machine] = db.all('equipments');
    const need = db.add('equipment-requirements', {
      'job-production-plan': row,
      'resource-classification': machine?.one('equipment-classification'),
      resource: machine,
    });
    const move = addMove(need, '2026-10-30T08:00:00.000Z');

    if (after) {
      const entry = {
        class_name: 'JobProductionPlan',
        attribute: 'start_at',
        before: row.text('start-at'),
        after,
      };
      demo.faults.add({
        method: 'POST',
        path: `/v1/${type}`,
        status: 201,
        times: 3,
        body: JSON.stringify({ data: { type, id: '99', attributes: { 'schedule-changes': [entry] } } }),
      });
    }
    form.starts.setMaterialSiteStartAt(new Date('2026-11-02T06:00-06:00'));
    await form.changeTask.perform();

    expect(demo.db.all(type).at(-1)?.number('offset-seconds')).toBe(sent);
    expect(move.text('origin-at-min')).toBe('2026-11-02T09:00:00.000Z');
    if (!after) expect([row.text('start-on'), row.text('start-time')]).toEqual(['2026-11-02', '06:00']);
  },
);

test("the moves that bring a plan's machines go along, unless they have begun or their time has passed, and a lowboy that is due is named", async () => {
  const { demo, row, form, messages } = await startForm({
    'start-on': '2026-06-11',
    'start-time': '07:00',
  });
  const { db } = demo;
  const { calendar } = db;
  const day = row.text('start-on');
  const [paver] = db.where('equipment-classifications', { name: 'Paver' });
  const moveOf = (machine: Row) =>
    addMove(
      db.add('equipment-requirements', {
        'job-production-plan': row,
        'resource-classification': paver,
        resource: machine,
        'is-validating-overlapping': false,
      }),
      calendar.at(day, '02:00'),
    );
  const [waiting, underWay, dispatched, arrived, overdue] = db.all('equipments').slice(-5).map(moveOf);
  assert(waiting && underWay && dispatched && arrived && overdue);
  for (const move of [arrived, overdue]) move.set({ 'destination-at-max': calendar.minutesAfter(-60) });
  addTrip([arrived]);
  addTrip([dispatched]).set({ 'job-production-plan': addPlan(db.get('job-sites', 2), { 'start-on': day }) });
  db.add('equipment-movement-stop-completions', {
    stop: stopsOf(addTrip([underWay]))[0],
    'completed-at': calendar.now,
  });
  const window = (move: Row) => [move.text('origin-at-min'), move.text('destination-at-max')].map(Date.parse);
  const before = [waiting, overdue, underWay, arrived].map(window);

  form.starts.setMaterialSiteStartAt(new Date(calendar.at(addDays(day, 2), '08:00')));
  await form.changeTask.perform();

  const later = 49 * 3_600_000;
  expect([waiting, overdue, underWay, arrived].map(window)).toEqual([
    ...before.slice(0, 2).map((times) => times.map((at) => at + later)),
    ...before.slice(2),
  ]);
  expect(messages()).toEqual([
    expect.stringMatching(/^A lowboy is still ordered.*: Thu, Jun 11$/s),
    'The schedule was changed (including all related trucker shifts and crew requirements)',
  ]);
});

test.each([
  ['05:00', 'inbound', 1],
  ['09:00', 'inbound', 0],
  ['05:00', 'outbound', 0],
  ['09:00', 'outbound', 1],
])('after a plan moves from 7 AM to %s, its %s lowboy is named %i times', async (time, way, count) => {
  const { demo, row, form, messages } = await startForm({ 'start-on': '2026-06-11', 'start-time': '07:00' });
  const { db } = demo;
  const [paver] = db.where('equipment-classifications', { name: 'Paver' });
  const need = db.add('equipment-requirements', {
    'job-production-plan': row,
    'resource-classification': paver,
    resource: db.all('equipments')[0],
    'is-validating-overlapping': false,
  });
  const lowboy = { 'start-on': '2026-06-11', 'start-time': '04:00' };
  const move = addMove(need, db.calendar.at('2026-06-11', '04:00'));
  addTrip([move]).set({ 'job-production-plan': addPlan(db.get('job-sites', 2), lowboy) });
  move.set({ 'inbound-requirement': null, [`${way}-requirement`]: need });

  form.starts.setMaterialSiteStartAt(new Date(db.calendar.at('2026-06-11', time)));
  await form.changeTask.perform();
  expect(messages().filter((text) => text.startsWith('A lowboy is still ordered'))).toHaveLength(count);
});

test.each([
  ['07:00', 'POST', '/v1/job-production-plan-schedule-changes'],
  [null, 'PATCH', '/v1/job-production-plans'],
])(
  'a plan that starts at %s takes its lowboy along, although the response got lost',
  async (time, method, path) => {
    const { demo, store } = await startSession();
    const { db } = demo;
    const [from, to] = ['2026-06-11', '2026-06-12'];
    const row = addPlan(db.get('job-sites', 1), { 'start-on': from, 'start-time': time });
    const need = db.add('equipment-requirements', {
      'job-production-plan': row,
      'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
      resource: db.all('equipments')[0],
      'is-validating-overlapping': false,
    });
    const move = addMove(need, db.calendar.at(from, '04:00'));
    const plan = await store.find('job-production-plan', row.id);

    demo.faults.add({ method, path, drop: 'response', times: 1 });
    await spawn(store, () => new DayMove(plan, to).carryOut([]));
    expect([row.text('start-on'), Date.parse(move.text('origin-at-min'))]).toEqual([
      to,
      Date.parse(db.calendar.at(to, '04:00')),
    ]);
  },
);
