import { FailureReporter } from '@core/tasks/failure-reporter';
import { spawn } from '@core/tasks/spawn';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import type { Fault } from '@demo/server/faults';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { describe, expect, test, vi } from 'vitest';
import { isShiftStartAtValid } from './is-shift-start-at-valid';
import { LineupPlacement, NEW_LINEUP } from './lineup/lineup-placement';
import { loadShiftForm } from './load-shift-form';
import { RescheduleShiftDialog } from './reschedule-shift-dialog';
import { ShiftBuilder } from './shift-builder';
import { ShiftFormDialog } from './shift-form-dialog';
import { SplitShiftDialog } from './split-shift-dialog';

const SEVEN = new Date('2025-06-11T07:00:00Z');

test.each([
  [{ shiftCount: 5, groupSize: 2, staggerMinutes: 15 }, [0, 0, 15, 15, 30]],
  [{ shiftCount: 2, groupSize: 9, staggerMinutes: 15 }, [0, 0]],
  [{ shiftCount: 0 }, []],
  [{ shiftCount: 2, groupSize: 0 }, []],
])('%j starts trucks after %j minutes', (numbers, minutes) => {
  const builder = Object.assign(new ShiftBuilder(), numbers);

  expect(builder.buildStartAts(SEVEN)).toEqual(minutes.map((each) => addMinutes(SEVEN, each)));
});

test.each([
  [-240, false],
  [-239, true],
  [18 * 60 - 1, true],
  [18 * 60, false],
])("a start %i minutes from the plan's is plausible: %s", (minutes, expected) => {
  const plan = { startAtComputed: SEVEN, jobSiteStartAt: SEVEN };

  expect(isShiftStartAtValid(addMinutes(SEVEN, minutes), plan)).toBe(expected);
});

async function startWithPlan(status = 'editing') {
  const piece = await startPiece();
  const { db } = piece.demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(30), status });
  const endings = { afterSave: vi.fn<() => void>(), onClose: vi.fn<() => void>() };

  async function submit(name: RegExp) {
    await piece.user.click(await screen.findByRole('button', { name }));
    await waitFor(() => expect(endings.onClose).toHaveBeenCalledOnce());
  }

  return { ...piece, db, plan, endings, submit, shifts: () => plan.many('job-schedule-shifts') };
}

test('more shifts like one of twelve hours last as long', async () => {
  const { show, db, plan, endings, submit, shifts } = await startWithPlan();
  const startAt = plan.text('start-at');
  const { id } = db.add('job-schedule-shifts', {
    'start-at': startAt,
    'end-at': db.calendar.minutesAfter(12 * 60, startAt),
    job: plan.one('zombie-job'),
    'start-site': plan.one('job-site'),
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={id} isCreating {...endings} />);
  await submit(/^Add 1 Shift/);

  const [copy] = shifts().filter((shift) => shift.id !== id);
  expect(minutesBetween(startAt, copy?.text('end-at') ?? '')).toBe(12 * 60);
});

test.each([false, true])(
  'trucks that are added while a colleague puts the plan off come at its new start, also if they are copied: %s',
  async (isCopying) => {
    const { show, user, db, plan, endings, submit, shifts } = await startWithPlan();
    plan.set({ 'start-time': '07:00' });
    const source = isCopying
      ? db.add('job-schedule-shifts', {
          job: plan.one('zombie-job'),
          'start-at': db.calendar.at(30, '07:00'),
        })
      : undefined;

    show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={source?.id} isCreating {...endings} />);
    await screen.findByDisplayValue('07:00');
    plan.set({ 'start-time': '10:00' });
    source?.set({ 'start-at': db.calendar.at(30, '10:00') });
    await user.click(screen.getByRole('button', { name: 'Add 1 Shift' }));

    await screen.findByText(/The start has changed meanwhile/);
    await screen.findByDisplayValue('10:00');
    await submit(/^Add 1 Shift/);
    expect(shifts().at(-1)?.text('start-at')).toBe(db.calendar.at(30, '10:00'));
  },
);

test.each([
  ['saved', 1, '1 shift added.'],
  ['refused', 0, '1 shift added, but not the trucker and lineup settings.'],
  ['not chosen', 0, '1 shift added.'],
])('when the new lineup is %s, %i shifts are put on it', async (outcome, count, notice) => {
  const { app, show, user, demo, plan, endings, submit, shifts } = await startWithPlan();
  if (outcome === 'refused') demo.faults.add({ method: 'POST', path: '/v1/lineups', status: 422 });

  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Keep out of lineup scenarios' }));
  await user.click(screen.getByRole('checkbox', { name: 'Ready to dispatch' }));
  if (outcome !== 'not chosen') await pickOption(user, 'Lineup', 'A new lineup');
  await submit(/^Add 1 Shift/);

  expect(flashTexts(app).at(-1)).toBe(notice);
  const placed = plan.many('lineup-job-production-plan.lineup.lineup-job-schedule-shifts');
  expect(shifts().map((shift) => shift.one('start-site'))).toEqual([plan.one('start-site')]);
  expect(
    demo.requests.filter(({ address }) => address.startsWith('/v1/lineup-job-schedule-shifts')),
  ).toHaveLength(count);
  // The plan is not approved, so its shifts are not ready to dispatch.
  expect(placed.filter((each) => !each.flag('is-ready-to-dispatch'))).toHaveLength(count);
});

test.each([
  ['reached the server', 'response'],
  ['did not', true],
] as const)('three trucks are added once if a request got no response and %s', async (_, drop) => {
  const { show, user, demo, plan, endings, submit, shifts } = await startWithPlan();
  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: 'Number of shifts' }), '{Backspace}3{Tab}');
  demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shifts', drop, after: 1, times: 1 });

  await user.click(screen.getByRole('button', { name: 'Add 3 Shifts' }));
  await screen.findByText(/^Added so far: 1 shift/);
  await submit(/^Add 3 Shifts/);
  expect(shifts()).toHaveLength(3);
});

test('a new shift keeps its trucker, because its plan joins the lineup that it fits', async () => {
  const { app, store, db, plan } = await startWithPlan();
  const row = db.add('job-schedule-shifts', { job: plan.one('zombie-job') });
  const lineup = db.add('lineups', {
    customer: plan.one('customer'),
    'start-at-min': db.calendar.at(30, '04:00'),
    'start-at-max': db.calendar.at(30, '14:59'),
  });

  const data = await spawn(app, () => loadShiftForm(app, plan.id));
  const placement = Object.assign(new LineupPlacement(app, { ...data, isCreating: true }), {
    truckerId: '1',
  });
  const shift = await store.find('job-schedule-shift', row.id);
  await spawn(app, () => placement.place([shift]));

  expect(row.one('lineup-job-schedule-shift.trucker')?.id).toBe('1');
  expect(plan.one('lineup-job-production-plan.lineup')).toBe(lineup);
});

test('whoever adds a truck to a plan under way reads that the proposed start has passed', async () => {
  const { show, user, db, plan, endings } = await startWithPlan();
  plan.set({ 'start-on': db.calendar.today, 'start-time': '06:00' });
  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  expect(await screen.findByText('This start has passed.')).toBeVisible();

  await user.clear(screen.getByLabelText('First start: time'));
  await user.type(screen.getByLabelText('First start: time'), '11{Tab}');
  expect(screen.queryByText('This start has passed.')).toBeNull();
});

test('a new shift names the start site of its plan, also if no other trucks may start there', async () => {
  const { show, db, plan, endings } = await startWithPlan();
  const plant = db.get('material-sites', 1);
  plant.set({ 'can-be-start-site': false });
  plan.set({ 'start-site': plant });

  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  expect(await screen.findByRole('combobox', { name: /^Start site/ })).toHaveTextContent(plant.text('name'));
});

test('a shift with a trucker is ready to dispatch on a plan that was approved since it was loaded, one without is not', async () => {
  const { app, store, db, plan } = await startWithPlan();
  const job = plan.one('zombie-job');
  const rows = [1, 2].map(() => db.add('job-schedule-shifts', { job }));
  const data = await spawn(app, () => loadShiftForm(app, plan.id));
  plan.set({ status: 'approved' });

  for (const [index, row] of rows.entries()) {
    const placement = new LineupPlacement(app, { ...data, isCreating: true });
    const truckerId = index === 0 ? '1' : null;
    const choices = { truckerId, isReadyToDispatch: true, excludeFromLineupScenarios: true };
    Object.assign(placement, { ...choices, lineupId: db.all('lineups')[0]?.id });
    const shift = await store.find('job-schedule-shift', row.id);
    await spawn(app, () => placement.place([shift]));
  }

  const linedUp = rows.map((row) => row.one('lineup-job-schedule-shift'));
  expect(linedUp.map((each) => each?.flag('is-ready-to-dispatch'))).toEqual([true, false]);
});

test('a new shift joins the lineup that a colleague has chosen for its plan since the form was loaded', async () => {
  const { app, store, db, plan } = await startWithPlan();
  const row = db.add('job-schedule-shifts', { job: plan.one('zombie-job') });
  const data = await spawn(app, () => loadShiftForm(app, plan.id));
  const [chosen, theirs] = db.all('lineups');
  db.add('lineup-job-production-plans', { lineup: theirs, 'job-production-plan': plan });

  const placement = new LineupPlacement(app, { ...data, isCreating: true });
  Object.assign(placement, { truckerId: '1', lineupId: chosen?.id });
  const shift = await store.find('job-schedule-shift', row.id);
  await spawn(app, () => placement.place([shift]));

  expect(row.one('lineup-job-schedule-shift.lineup')).toBe(theirs);
  expect(db.where('lineup-job-production-plans', { 'job-production-plan': plan })).toHaveLength(1);
});

test("a customer's own trucker that is chosen for a new shift does not go through the branch", async () => {
  const { app, store, db, plan } = await startWithPlan();
  const customer = plan.one('customer');
  customer?.set({ '_brokers-lineup-shifts': false });
  for (const link of customer?.many('customer-truckers') ?? []) link.remove();
  db.add('customer-truckers', { customer, trucker: 1 });
  const job = plan.one('zombie-job');
  const rows = [1, 2].map(() =>
    db.add('job-schedule-shifts', { job, 'start-at': db.calendar.at(30, '07:00') }),
  );

  for (const [index, row] of rows.entries()) {
    const data = await spawn(app, () => loadShiftForm(app, plan.id));
    const placement = new LineupPlacement(app, { ...data, isCreating: true });
    Object.assign(placement, { truckerId: String(index + 1), lineupId: NEW_LINEUP });
    const shift = await store.find('job-schedule-shift', row.id);
    await spawn(app, () => placement.place([shift]));
  }

  expect(rows.map((row) => row.one('lineup-job-schedule-shift')?.flag('is-brokered'))).toEqual([false, true]);
});

test('editing a shift keeps its length, and the trucker and readiness of its lineup shift, which takes its new class', async () => {
  const { show, user, db, plan, endings, submit } = await startWithPlan();
  const times = {
    'start-at': plan.text('start-at'),
    'end-at': db.calendar.minutesAfter(90, plan.text('start-at')),
  };
  const shift = db.add('job-schedule-shifts', {
    ...times,
    job: plan.one('zombie-job'),
    'start-site': plan.one('job-site'),
  });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': shift,
    trucker: 1,
    'is-ready-to-dispatch': true,
  });
  const [kind] = plan.many('job-production-plan-trailer-classifications.trailer-classification');

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Keep out of lineup scenarios' }));
  await pickOption(user, 'Trailer classification', new RegExp(kind?.text('name') ?? ''));
  await submit(/^Update/);

  expect(linedUp.flag('exclude-from-lineup-scenarios')).toBe(true);
  expect(linedUp.one('trucker')?.id).toBe('1');
  expect(linedUp.one('trailer-classification')).toBe(kind);
  expect(linedUp.flag('is-ready-to-dispatch')).toBe(true);
  expect(Date.parse(shift.text('end-at'))).toBe(Date.parse(times['end-at']));
});

test.each([
  ['is called to a night job after midnight comes that night', 0, '2:30 AM', 7.5],
  ['is called long before the others comes on the same day', 0, '7:30 AM', -11.5],
  ['was to come late in the night, and is put off until the morning, comes in that morning', 9, '6', 11],
  ['starts the day before keeps its day', -7, '11:30 AM', -7.5],
])('a truck that %s', async (_, hours, typed, newHours) => {
  const { show, user, db, plan, endings, submit } = await startWithPlan();
  plan.set({ 'start-time': '19:00' });
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': db.calendar.minutesAfter(hours * 60, plan.text('start-at')),
    'start-site': plan.one('job-site'),
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: 'Start: time' }), `${typed}{Tab}`);
  expect(screen.queryAllByText(/^This is far from the start of the plan/)).toHaveLength(newHours < 0 ? 1 : 0);
  await submit(/^Update/);

  expect(minutesBetween(plan.text('start-at'), shift.text('start-at'))).toBe(newHours * 60);
});

test.each([
  ['checks in again', '11:00', 0, 'who had checked in already'],
  ['keeps a check-in after which they may have worked', '09:00', 1, 'still count on the new day'],
])('a driver whose shift alone is put off %s', async (_, start, count, notice) => {
  const { app, show, user, db, endings, submit } = await startWithPlan();
  const { plan, shift } = addWorkingShift(db, db.calendar.at(0, start));
  const checkIn = { kind: 'ready_to_work', 'occurred-at': db.calendar.at(0, '09:00') };
  db.add('service-events', { ...checkIn, 'tender-job-schedule-shift': shift });
  const id = shift.one('job-schedule-shift')?.id;

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={id} isCreating={false} {...endings} />);
  const date = await screen.findByLabelText('Start: date');
  await user.clear(date);
  await user.type(date, '6/11{Tab}');
  await submit(/^Update/);

  expect(db.where('service-events', { 'tender-job-schedule-shift': shift })).toHaveLength(count);
  expect(flashTexts(app).join()).toContain(notice);
});

test('a flexible shift that goes to another day takes its range along, so that its trucker can still choose the start', async () => {
  const { show, user, db, endings, submit } = await startWithPlan();
  const { plan, shift } = addWorkingShift(db, db.calendar.at(0, '07:00'));
  const planned = shift.one('job-schedule-shift');
  planned?.set({
    'is-flexible': true,
    'start-at-min': db.calendar.at(0, '06:00'),
    'start-at-max': db.calendar.at(0, '09:00'),
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={planned?.id} isCreating={false} {...endings} />);
  const date = await screen.findByLabelText('Start: date');
  await user.clear(date);
  await user.type(date, '6/11{Tab}');
  await user.type(screen.getByRole('textbox', { name: 'Start: time' }), '8:30 AM{Tab}');
  await submit(/^Update/);

  expect(['start-at-min', 'start-at', 'start-at-max'].map((key) => planned?.text(key))).toEqual(
    ['06:00', '08:30', '09:00'].map((time) => db.calendar.at(1, time)),
  );
});

test('the range of an evening truck that is typed as "6:30" to "8" is in the evening, although the plan begins at 7 AM', async () => {
  const { show, user, db, endings, submit } = await startWithPlan();
  const { plan, shift } = addWorkingShift(db, db.calendar.at(1, '19:00'));
  plan.set({ 'start-on': db.calendar.day(1), 'start-time': '07:00' });
  const planned = shift.one('job-schedule-shift');

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={planned?.id} isCreating={false} {...endings} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Flexible start' }));
  await user.type(screen.getByRole('textbox', { name: 'Earliest start: time' }), '6:30{Tab}');
  await user.type(screen.getByRole('textbox', { name: 'Latest start: time' }), '8{Tab}');
  await submit(/^Update/);

  expect(['start-at-min', 'start-at-max'].map((key) => planned?.text(key))).toEqual(
    ['18:30', '20:00'].map((time) => db.calendar.at(1, time)),
  );
});

test.each([
  ['07:00', '07:00'],
  ['13:30', '13:30'],
  ['', '07:00'],
])('a truck that is typed as "%s" comes at %s on the day of a plan without a time', async (typed, time) => {
  const { show, user, plan, endings, submit, shifts } = await startWithPlan();
  plan.set({ 'start-time': time });
  const startAt = plan.text('start-at');
  plan.set({ 'start-time': null });

  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: 'First start: time' }), `${typed}{Tab}`);
  await submit(/^Add 1 Shift/);

  expect(shifts().map((shift) => Date.parse(shift.text('start-at')))).toEqual([Date.parse(startAt)]);
});

test.each(['', '1'])(
  'a truck for a night that has a start only at the job site, typed "%s", comes in time for that night',
  async (typed) => {
    const { show, user, db, plan, endings, submit, shifts } = await startWithPlan();
    plan.set({ 'start-time': null, 'explicit-job-site-start-time': '19:00' });

    show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
    await user.type(await screen.findByRole('textbox', { name: 'First start: time' }), `${typed}{Tab}`);
    await submit(/^Add 1 Shift/);

    // By default, a truck starts when the plant loads it, which is before the job site needs it.
    const startAt = typed ? db.calendar.at(31, '01:00') : plan.text('calculated-material-site-start-at');
    expect(shifts().map((shift) => Date.parse(shift.text('start-at')))).toEqual([Date.parse(startAt)]);
  },
);

test.each([
  ['is not lined up twice', null, true],
  ['keeps the trucker whom that has given it', 2, false],
])('a shift that a colleague lines up while it is edited %s', async (_, trucker, isChanged) => {
  const { show, user, db, plan, endings, submit } = await startWithPlan();
  db.add('lineup-job-production-plans', { lineup: 1, 'job-production-plan': plan });
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'start-site': plan.one('job-site'),
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Keep out of lineup scenarios' }));
  const linedUp = db.add('lineup-job-schedule-shifts', { lineup: 1, 'job-schedule-shift': shift, trucker });
  await submit(/^Update/);

  expect(db.where('lineup-job-schedule-shifts', { 'job-schedule-shift': shift })).toEqual([linedUp]);
  expect([linedUp.flag('exclude-from-lineup-scenarios'), linedUp.one('trucker')?.id]).toEqual([
    isChanged,
    trucker?.toString(),
  ]);
});

test.each([
  ['the driver goes too', 1, undefined],
  ['both stay if a colleague has just chosen a driver', null, '1'],
])('when a shift is taken from its trucker, %s', async (_, driver, left) => {
  const { show, user, db, plan, endings, submit } = await startWithPlan();
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'start-site': plan.one('job-site'),
  });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': shift,
    trucker: 1,
    driver,
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.click(await screen.findByRole('button', { name: 'Clear Trucker' }));
  linedUp.set({ driver: 1 });
  await submit(/^Update/);

  expect([linedUp.one('trucker')?.id, linedUp.one('driver')?.id]).toEqual([left, left]);
});

test.each([
  ['07:00', '8p', 0, '20:00'],
  ['07:00', '2', 0, '14:00'],
  ['07:00', '5:30', 0, '05:30'],
  ['14:00', '7a', 0, '07:00'],
  ['13:00', '9', 0, '09:00'],
  ['18:00', '2', 0, '14:00'],
  ['20:00', '1a', 1, '01:00'],
])(
  'a shift at %s that is rescheduled to "%s" is moved by %i days, to %s',
  async (start, typed, days, time) => {
    const { show, user, store, db, plan, endings } = await startWithPlan();
    const shift = db.add('job-schedule-shifts', {
      job: plan.one('zombie-job'),
      'start-at': db.calendar.at(30, start),
    });

    show(<RescheduleShiftDialog shift={await store.find('job-schedule-shift', shift.id)} {...endings} />);
    // Enter saves at once, so the user has no time to notice a wrong day.
    await user.type(await screen.findByRole('textbox', { name: 'New start: time' }), `${typed}{Enter}`);
    await waitFor(() => expect(endings.onClose).toHaveBeenCalledOnce());

    expect(Date.parse(shift.text('start-at'))).toBe(Date.parse(db.calendar.at(30 + days, time)));
  },
);

test('a split whose response got lost is not made twice', async () => {
  const { show, user, demo, store, db, plan, endings, shifts } = await startWithPlan();
  const { id } = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'expected-material-transaction-count': 5,
  });
  demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shift-splits', drop: 'response', times: 1 });

  show(<SplitShiftDialog shift={await store.find('job-schedule-shift', id)} {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: 'Loads' }), '2');
  await user.click(screen.getByRole('button', { name: 'Split' }));
  await screen.findByRole('alert');
  await user.click(screen.getByRole('button', { name: 'Split' }));

  await screen.findByText(/split or changed meanwhile/);
  expect(shifts().map((shift) => shift.number('expected-material-transaction-count'))).toEqual([3, 2]);
});

test('two shifts that are split off together each take their loads', async () => {
  const { show, user, store, db, plan, endings, submit, shifts } = await startWithPlan();
  const { id } = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'expected-material-transaction-count': 9,
  });

  show(<SplitShiftDialog shift={await store.find('job-schedule-shift', id)} {...endings} />);
  await user.click(await screen.findByRole('button', { name: 'Another Shift' }));
  for (const loads of screen.getAllByRole('textbox', { name: 'Loads' })) await user.type(loads, '2');
  await submit(/^Split$/);

  expect(shifts().map((shift) => shift.number('expected-material-transaction-count'))).toEqual([5, 2, 2]);
});

test('a split with negative tons or too many loads is not sent, and a refused one stays in the form for the next try', async () => {
  const { show, user, demo, store, db, plan, endings, submit, shifts } = await startWithPlan();
  const { id } = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'expected-material-transaction-count': 5,
  });
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-schedule-shift-splits',
    status: 422,
    detail: 'Not now',
    times: 1,
  });

  show(<SplitShiftDialog shift={await store.find('job-schedule-shift', id)} {...endings} />);
  const loads = await screen.findByRole('textbox', { name: 'Loads' });
  await user.type(loads, '6');

  const tons = screen.getByRole('textbox', { name: 'Tons' });
  await user.type(tons, '-5');
  await user.click(screen.getByRole('button', { name: 'Split' }));
  await screen.findAllByText(/greater than or equal to 0/);

  await screen.findAllByText(/Only 5 loads are left/);

  await user.clear(tons);
  await user.clear(loads);
  await user.type(loads, '2');
  await user.click(screen.getByRole('button', { name: 'Split' }));
  await screen.findByText(/Not now/);
  await submit(/^Split$/);

  expect(shifts().map((shift) => shift.number('expected-material-transaction-count'))).toEqual([3, 2]);
  expect(endings.afterSave).toHaveBeenCalledOnce();
});

test('a split gets a driver, whose other work shows, and who is first offered the trailer that they pulled last', async () => {
  const { show, user, store, db, endings, submit } = await startWithPlan();
  const offer = db
    .all('tender-job-schedule-shifts')
    .find((row) => row.one('trailer') && row.one('seller-operations-contact'));
  const driver = offer?.one('seller-operations-contact');
  const shift = await store.find('job-schedule-shift', offer?.one('job-schedule-shift')?.id ?? '');

  show(<SplitShiftDialog shift={shift} {...endings} />);
  await pickOption(user, 'Driver', driver?.text('name') ?? '');
  await screen.findByText(/^Busy \d/);
  await user.click(screen.getByRole('combobox', { name: 'Trailer' }));
  await screen.findByText('Pulled last');
  await user.click(
    screen.getByRole('option', { name: new RegExp(`^${offer?.one('trailer')?.text('number')}`) }),
  );
  await submit(/^Split$/);

  const added = db.all('job-schedule-shifts').at(-1);
  expect([added?.one('accepted-driver')?.id, added?.one('accepted-trailer')?.id]).toEqual([
    driver?.id,
    offer?.one('trailer')?.id,
  ]);
});

describe('when the page is left while three shifts are being added', () => {
  async function leaveDuringSave(refusal?: Fault) {
    const piece = await startWithPlan();
    const { unmount } = piece.show(<ShiftFormDialog planId={piece.plan.id} isCreating {...piece.endings} />);
    const count = await screen.findByRole('textbox', { name: 'Number of shifts' });
    await piece.user.clear(count);
    await piece.user.type(count, '3');
    const creating = { method: 'POST', path: '/v1/job-schedule-shifts' };
    const release = piece.demo.faults.hold(creating);
    if (refusal) piece.demo.faults.add({ ...creating, ...refusal });
    await piece.user.click(screen.getByRole('button', { name: 'Add 3 Shifts' }));
    await waitFor(() => expect(piece.demo.requests.at(-1)?.method).toBe('POST'));
    unmount();

    return { ...piece, release };
  }

  test('all are added, and a notice says so', async () => {
    const { app, endings, release, shifts } = await leaveDuringSave();
    release();

    await waitFor(() => expect(flashTexts(app)).toEqual(['3 shifts added.']));
    expect(shifts()).toHaveLength(3);
    expect(endings.afterSave).toHaveBeenCalledOnce();
  });

  test('and the second is refused, a notice says how many there are', async () => {
    const { app, endings, release, shifts } = await leaveDuringSave({ status: 422, after: 1 });
    const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();
    release();

    await waitFor(() => expect(report).toHaveBeenCalledOnce());
    expect(shifts()).toHaveLength(1);
    expect(flashTexts(app)).toEqual(['Added 1 of 3 shifts.']);
    expect(endings.afterSave).toHaveBeenCalledOnce();
  });
});

test("a template's shifts start at its time of day, and a plan made from it has them on its own day", async () => {
  const { show, store, db, plan, endings, submit } = await startWithPlan();
  plan.set({ 'is-template': true, 'start-on': null, 'start-time': '06:30' });

  show(<ShiftFormDialog planId={plan.id} isCreating {...endings} />);
  await submit(/^Add 1 Shift/);

  const { derivedJobProductionPlanId: copyId } = await store
    .create('job-production-plan-duplication', {
      jobProductionPlanTemplateId: plan.id,
      startOn: db.calendar.day(9),
    })
    .save();
  const starts = db
    .get('job-production-plans', copyId ?? '')
    .many('job-schedule-shifts')
    .map((shift) => Date.parse(shift.text('start-at')));
  expect(starts).toEqual([Date.parse(db.calendar.at(9, '06:30'))]);
});

test('the form asks for its plan by a filter, with the plan’s own list of material sites', async () => {
  const { app, store, demo, plan } = await startWithPlan();

  const loaded = await spawn(store, () => loadShiftForm(app, plan.id));

  const { address = '' } =
    demo.requests.find((each) => each.address.startsWith('/v1/job-production-plans')) ?? {};
  expect(address).toContain(`filter[id]=${plan.id}`);
  expect(address).toContain(',start-site,material-sites,');
  expect(loaded.plan.startSiteOptions.map(({ name }) => name)).toEqual(
    [...plan.many('job-site'), ...plan.many('material-sites')].map((site) => site.text('name')),
  );
});

test('what a colleague changes of a shift while its form is open is not put back', async () => {
  const { app, show, user, store, db, plan, endings, submit } = await startWithPlan();
  const startAt = plan.text('start-at');
  const shift = db.add('job-schedule-shifts', {
    'start-at': startAt,
    'end-at': db.calendar.minutesAfter(480, startAt),
    job: plan.one('zombie-job'),
    'start-site': plan.one('job-site'),
  });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': shift,
    trucker: 1,
  });
  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: /instructions/i }), 'Use the north gate');

  // While the form is open, a colleague gives the shift to another trucker, moves it and makes it longer. The page below loads that.
  linedUp.set({ trucker: 2 });
  const [later, end] = [60, 660].map((minutes) => db.calendar.minutesAfter(minutes, startAt));
  const site = db.get('material-sites', 1);
  shift.set({ 'start-at': later, 'end-at': end, 'start-site': site });
  await store.find('job-schedule-shift', shift.id, { reload: true, include: 'start-site' });
  await submit(/^Update/);

  expect(shift.text('dispatch-instructions')).toBe('Use the north gate');
  expect([shift.get('start-at'), shift.get('end-at'), shift.one('start-site')]).toEqual([later, end, site]);
  expect(linedUp.one('trucker')?.id).toBe('2');
  expect(flashTexts(app)).toEqual(['Shift saved.']);
});

test('a planner who changes the trucker of a shift that went out reads that its tender stays', async () => {
  const { app, show, user, db, plan, endings } = await startWithPlan();
  app.use(NavHierarchy).branchId = '1';
  const shift = db.add('job-schedule-shifts', { job: plan.one('zombie-job') });
  db.add('lineup-dispatch-shifts', {
    'lineup-job-schedule-shift': db.add('lineup-job-schedule-shifts', {
      lineup: 1,
      'job-schedule-shift': shift,
      trucker: 1,
    }),
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await screen.findByRole('combobox', { name: 'Trucker' });
  expect(screen.queryByText(/does not change its tender/)).toBeNull();

  await pickOption(user, 'Trucker', /^Fox Valley Fleet/);
  expect(screen.getByText(/does not change its tender/)).toBeVisible();
});

test('a shift that a colleague has dispatched while its form was open keeps its trucker on the lineup', async () => {
  const { app, show, user, db, plan, endings, submit } = await startWithPlan();
  app.use(NavHierarchy).branchId = '1';
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'start-site': plan.one('job-site'),
  });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': shift,
    trucker: 1,
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await pickOption(user, 'Trucker', /^Fox Valley Fleet/);
  db.add('lineup-dispatch-shifts', { 'lineup-job-schedule-shift': linedUp });
  await submit(/^Update/);

  expect(linedUp.one('trucker')?.id).toBe('1');
  expect(flashTexts(app)).toContain('The shift is now dispatched. Nothing was changed.');
});

test('a lineup shift keeps its readiness and its open trucker, which a colleague has changed since the form was opened', async () => {
  const { show, user, db, plan, endings, submit } = await startWithPlan('approved');
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.text('start-at'),
    'start-site': plan.one('job-site'),
  });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': shift,
    trucker: 1,
  });

  show(<ShiftFormDialog planId={plan.id} jobScheduleShiftId={shift.id} isCreating={false} {...endings} />);
  await user.click(await screen.findByRole('checkbox', { name: 'Keep out of lineup scenarios' }));
  linedUp.set({ trucker: null, 'is-ready-to-dispatch': true });
  await submit(/^Update/);

  expect(linedUp.flag('exclude-from-lineup-scenarios')).toBe(true);
  expect([linedUp.one('trucker'), linedUp.flag('is-ready-to-dispatch')]).toEqual([undefined, true]);
});
