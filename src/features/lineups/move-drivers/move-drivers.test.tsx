import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addTender } from '@demo/domains/tenders/add-tender';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, startOfMinute } from '@lib/dates/instant';
import { FlashMessages } from '@platform/flash/flash-messages';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { CHICAGO, DENVER } from '@testing/zones';
import { expect, test, vi } from 'vitest';
import { DriverMoves } from './driver-moves';
import { MoveDriversToPlan } from './move-drivers-to-plan';
import { startOfMove } from './start-of-move';

async function start(leftStartsIn = -120) {
  const piece = await startPiece({ as: 'planner' });
  const { db } = piece.demo;
  const left = [0, 1].map(() => addWorkingShift(db, db.calendar.minutesAfter(leftStartsIn)).shift);
  left[1]?.set({ 'seller-operations-contact': 4 });
  const { plan: row } = addWorkingShift(db, db.calendar.now);
  const plan = await piece.store.find('job-production-plan', row.id, {
    include: 'job-site,start-site,material-sites,zombie-job',
  });
  const movableDriverOptions = left.map(({ id }, index) => ({
    tender_job_schedule_shift_id: Number(id),
    driver_name: `Driver ${index}`,
    tractor_number: `T-${index}`,
  }));

  const startAt = new Date(db.calendar.now);
  const showForm = (onComplete: () => void = () => {}) =>
    piece.show(
      <MoveDriversToPlan
        planId={row.id}
        startAt={startAt}
        loadDrivers={() => movableDriverOptions}
        onComplete={onComplete}
      />,
    );

  return { ...piece, left, row, plan, movableDriverOptions, startAt, showForm };
}

test('a refused move stays with its reason, but leaves no shift without a trucker if the user gives up', async () => {
  const { demo, showForm, user, row } = await start();
  let isComplete = false;

  showForm(() => (isComplete = true));
  for (const name of ['Driver 0', 'Driver 1'])
    await user.click(await screen.findByRole('checkbox', { name }));
  const path = '/v1/lineup-job-schedule-shifts';
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'The lineup is locked', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Move 2 Drivers' }));
  await screen.findByText('The lineup is locked');
  expect(isComplete).toBe(false);
  await waitFor(() => expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(2));

  await user.click(await screen.findByRole('button', { name: 'Move 1 Driver' }));
  await waitFor(() => expect(isComplete).toBe(true));
  const placed = row.many('zombie-job.job-schedule-shifts.lineup-job-schedule-shift');
  expect(placed.map((each) => [each.one('driver')?.id, each.one('trucker')?.id])).toEqual([
    ['4', '1'],
    ['5', '1'],
  ]);
  expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(3);
});

test('drivers keep their work if the plan to which they should move was called off meanwhile', async () => {
  const { showForm, user, left, row } = await start(60);
  showForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await user.click(await screen.findByRole('checkbox', { name: /Cancel that shift/ }));

  row.set({ status: 'cancelled' });
  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  await screen.findByText('This plan was cancelled meanwhile, so it can no longer be changed.');
  expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(1);
  expect(left[0]?.get('cancelled-at')).toBeNull();
});

test('the old shift is pre-approved even if the dispatcher leaves right after the click', async () => {
  const { app, left, plan: jobProductionPlan, movableDriverOptions } = await start();
  const moves = new DriverMoves(app, {
    jobProductionPlan,
    movableDriverOptions: movableDriverOptions.slice(0, 1),
    startsPicked: true,
    onComplete() {},
  });
  moves.setUp();
  await moves.jssForms[0]?.setPreApprovalTask.perform(true);

  moves.moveDriversTask.start();
  moves.destroy();
  await waitFor(() => expect(left[0]?.one('time-card-pre-approval')).toBeTruthy());
});

test('a dispatcher who has left reads whose move was refused, and why', async () => {
  const { app, demo, showForm, user } = await start();
  const { unmount } = showForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  const path = '/v1/lineup-job-schedule-shifts';
  const refuse = demo.faults.hold({ method: 'POST', path, status: 422, detail: 'The lineup is locked' });

  await user.click(await screen.findByRole('button', { name: 'Move 1 Driver' }));
  await waitFor(() => expect(demo.requests.some(({ address }) => address.startsWith(path))).toBe(true));
  unmount();
  refuse();
  const notices = () => app.use(FlashMessages).queue.map(({ options }) => options);
  const notice = { type: 'error', label: 'Driver 0', message: 'The lineup is locked' };
  await waitFor(() => expect(notices()).toMatchObject([notice]));
});

test.each([
  ['on the page', true],
  ['elsewhere', false],
])('a driver whom a colleague has moved %s moves again only once the user knows', async (_, isShown) => {
  const { demo, store, showForm, user, left, row, startAt } = await start();
  showForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  const shifts = () => row.many('zombie-job.job-schedule-shifts');
  const elsewhere = left[1]?.one('job-schedule-shift.job');
  const theirs = demo.db.add('job-schedule-shifts', { job: elsewhere, 'start-at': startAt });
  demo.db.add('lineup-job-schedule-shifts', {
    'job-schedule-shift': theirs,
    driver: left[0]?.one('seller-operations-contact'),
  });
  const count = shifts().length;
  // The open lineup page loads the colleague's change within a minute.
  if (isShown)
    await store.query('lineup-view-only.job-schedule-shift', {
      filter: { id: theirs.id },
      include: 'lineup-job-schedule-shift.driver',
    });

  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  await screen.findByText('This driver has another shift at that time.');
  expect(screen.getByText(/Drafted/)).toBeTruthy();
  expect(shifts()).toHaveLength(count);

  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  await waitFor(() => expect(shifts()).toHaveLength(count + 1));
});

test('a driver whom a colleague has moved from another lineup is not sent to two jobs unasked', async () => {
  const { demo, store, showForm, user, left, startAt } = await start();
  showForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  const job = left[1]?.one('job-schedule-shift.job');
  const theirs = demo.db.add('job-schedule-shifts', { job, 'start-at': startAt });
  demo.db.add('lineup-job-schedule-shifts', {
    'job-schedule-shift': theirs,
    driver: left[0]?.one('seller-operations-contact'),
  });
  const nextWeek = demo.db.add('job-schedule-shifts', { job, 'start-at': addHours(startAt, 7 * 24) });
  const offers = [theirs, nextWeek].flatMap((shift) =>
    addTender([shift], { seller: demo.db.get('truckers', 1), status: 'offered' }),
  );

  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  await screen.findByText('This driver has another shift at that time.');
  expect(screen.getByText(/Drafted/)).toBeTruthy();
  // A trucker may have hundreds of offers, so only those of that time are loaded.
  const isRead = (offer: Row) => !!store.peek('broker-tender', offer.one('tender')?.id);
  expect(offers.map(isRead)).toEqual([true, false]);
});

test.each([403, 500])('a driver can be moved while what else they do cannot be read (%i)', async (status) => {
  const { demo, showForm, user, row } = await start();
  for (const path of ['active-as-of', '/v1/resource-unav', '/v1/broker-tenders'])
    demo.faults.add({ method: 'GET', path, status });
  const onComplete = vi.fn<() => void>();
  showForm(onComplete);

  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await screen.findByText('Availability unknown');
  await user.click(await screen.findByRole('button', { name: 'Move 1 Driver' }));
  await waitFor(() => expect(onComplete).toHaveBeenCalled());
  await waitFor(() => expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(2));
});

test("the old shift's pre-approval ends where the new shift begins, and is saved once the driver has that", async () => {
  const { app, demo, left, plan: jobProductionPlan, movableDriverOptions, startAt: now } = await start();
  const moves = new DriverMoves(app, {
    jobProductionPlan,
    movableDriverOptions,
    startAt: now,
    onComplete() {},
  });
  moves.driverSearchQuery = 't-1';
  moves.filteredMovableDrivers.forEach((option) => moves.toggleDriver(option));
  const startAt = addHours(now, 1);

  // The pre-approval ends at the new start, whether the user sets the start before or after it.
  const [form] = moves.jssForms;
  form?.setStartAt(startAt);
  await form?.setPreApprovalTask.perform(true);
  expect(form?.preApproval?.explicitEndAt).toEqual(startAt);
  form?.setStartAt(addHours(startAt, 1));

  const ends = () =>
    left.map((shift) => {
      const end = shift.one('time-card-pre-approval')?.text('explicit-end-at');
      return end && new Date(end);
    });
  demo.faults.add({ method: 'POST', path: '/v1/lineup-job-schedule-shifts', status: 422, times: 1 });
  await moves.moveDriversTask.perform();
  expect(ends()).toEqual([undefined, undefined]);

  await moves.moveDriversTask.perform();
  expect(ends()).toEqual([undefined, addHours(startAt, 1)]);
});

test.each([
  ['an existing shift that should have begun this morning works on the old one until now', true, -3, 0],
  [
    'a new shift leaves the old one when the new one starts, even if the dispatcher takes a while',
    false,
    -0.1,
    -0.1,
  ],
])('a driver who moves to %s', async (_, isExisting, startsIn, leavesIn) => {
  const { app, store, plan: jobProductionPlan, movableDriverOptions, startAt: now } = await start();
  const jobScheduleShift = store.create('job-schedule-shift');
  const moves = new DriverMoves(app, {
    jobProductionPlan,
    movableDriverOptions: movableDriverOptions.slice(0, 1),
    startAt: startOfMinute(addHours(now, startsIn)),
    startsPicked: true,
    ...(isExisting && {
      openShift: {
        jobScheduleShift,
        *readUnchanged() {
          return [];
        },
      },
    }),
    onComplete() {},
  });
  moves.setUp();

  const [form] = moves.jssForms;
  await form?.setPreApprovalTask.perform(true);
  expect(form?.preApproval?.explicitEndAt).toEqual(startOfMinute(addHours(now, leavesIn)));
});

test.each([
  ['this morning starts now', -6, 0],
  ['tonight starts tonight', 6, 6],
  ['the day before has started then', -24, -24],
])('a truck that moves to the work of %s', (_, startsIn, expected) => {
  const now = new Date('2030-05-15T13:00:00Z');

  expect(startOfMove({ startAt: addHours(now, startsIn) }, now)).toEqual(addHours(now, expected));
});

test('the end of the old shift is entered by the clock at its own job', async () => {
  const { showForm, user, left, startAt } = await start();
  left[0]?.one('job-schedule-shift.job.job-production-plan')?.set({ 'time-zone-id': DENVER });
  showForm();

  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await user.click(await screen.findByRole('checkbox', { name: /^Pre-approve/ }));

  expect(await screen.findByLabelText('End of that shift: time')).toHaveValue(
    formatInZone(startAt, 'hh:mm', DENVER),
  );
  expect(screen.getByLabelText('Start: time')).toHaveValue(formatInZone(startAt, 'hh:mm', CHICAGO));
});

test('a quantity of material that is pre-approved for the old shift is that of one of its materials', async () => {
  const { demo, showForm, user, left, row } = await start();
  const { db } = demo;
  const ofPlan = { 'job-production-plan': left[0]?.one('job-schedule-shift.job.job-production-plan') };
  const materials = db.all('material-types').slice(0, 2);
  for (const material of materials)
    db.add('job-production-plan-material-types', { ...ofPlan, 'material-type': material });
  db.add('job-production-plan-service-type-unit-of-measures', {
    ...ofPlan,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', { name: 'Material Ton' })[0],
  });
  const move = () => user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  showForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await user.click(await screen.findByRole('checkbox', { name: /^Pre-approve the shift/ }));
  await screen.findByRole('combobox', { name: /^Material of/ });

  await move();
  await screen.findByText('Needs a material type to be selected');
  expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(1);
  await pickOption(user, /^Material of/, materials[1]?.text('name') ?? '');
  await move();
  await waitFor(() =>
    expect(left[0]?.one('time-card-pre-approval')?.get('maximum-quantities-attributes')).toMatchObject([
      { material_type_id: Number(materials[1]?.id) },
    ]),
  );
});

test('whoever was given the old shift meanwhile is not moved in place of the picked driver', async () => {
  const { app, left, row, plan: jobProductionPlan, movableDriverOptions, startAt } = await start();
  const moves = new DriverMoves(app, {
    jobProductionPlan,
    movableDriverOptions: movableDriverOptions.slice(0, 1),
    startAt,
    startsPicked: true,
    onComplete() {},
  });
  moves.setUp();
  const [form] = moves.jssForms;
  await waitFor(() => expect(form?.leftShift).toBeDefined());

  left[0]?.set({ 'seller-operations-contact': 4 });
  await moves.moveDriversTask.perform();
  expect(form?.errors[0]?.detail).toMatch(/changed the driver/);
  expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(1);
});

test('a driver whose job is called off while the form is open moves with the same trucker', async () => {
  const { demo, showForm, user, left, row } = await start(60);
  const onComplete = vi.fn<() => void>();
  showForm(onComplete);
  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await screen.findByText(/Also booked for Test Strip/);
  left[0]?.set({ 'cancelled-at': demo.db.calendar.now });

  await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
  await waitFor(() => expect(onComplete).toHaveBeenCalled());
  const moved = row.many('zombie-job.job-schedule-shifts.lineup-job-schedule-shift').at(-1);
  expect([moved?.one('trucker')?.id, moved?.one('driver')?.id]).toEqual(['1', '5']);
});

test('a driver who is booked for a later shift starts no earlier, unless they are taken off it, even if they have checked in', async () => {
  const { demo, showForm, user, left, row, startAt } = await start(60);
  demo.db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': left[0] });
  let isComplete = false;
  showForm(() => (isComplete = true));

  await user.click(await screen.findByRole('checkbox', { name: 'Driver 0' }));
  await screen.findByText(/Also booked for Test Strip/);
  expect(screen.getByLabelText('Start: time')).toHaveValue(
    formatInZone(addHours(startAt, 1), 'hh:mm', CHICAGO),
  );
  await user.click(screen.getByRole('checkbox', { name: 'Cancel that shift' }));
  for (const answer of ['Not Yet', 'Cancel and Move']) {
    expect(row.many('zombie-job.job-schedule-shifts')).toHaveLength(1);
    await user.click(screen.getByRole('button', { name: 'Move 1 Driver' }));
    const question = within(await screen.findByRole('alertdialog', { name: 'Cancel 1 shift?' }));
    question.getByText(/^At work: .* No time card can be entered/);
    await user.click(question.getByRole('button', { name: answer }));
  }

  await waitFor(() => expect(isComplete).toBe(true));
  const added = row.many('zombie-job.job-schedule-shifts').at(-1);
  expect(new Date(added?.text('start-at') ?? '')).toEqual(startAt);
  expect(left.map((shift) => !!shift.get('cancelled-at'))).toEqual([true, false]);
});
