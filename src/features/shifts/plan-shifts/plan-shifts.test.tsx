import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { cancelTenderShift } from '@demo/domains/tenders/cancellations';
import { countedShiftsOf } from '@features/lineups/page/tallies';
import { PlanShiftsSection } from '@features/plan-pages/show/shifts/plan-shifts-section';
import { PlannedShiftsView } from '@features/plan-pages/show/shifts/planned-shifts-view';
import { SUMMARY_PLAN } from '@features/plans/summary/summary-query';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { Confirm } from '@ui/overlays/confirm';
import { expect, test } from 'vitest';
import { liveShiftsOf, PlanShifts, withHolders } from './plan-shifts';
import { ShiftList } from './shift-list';
import { ShiftListState } from './shift-list-state';

/** A plan with one shift that a trucker has accepted, and a later one that was never offered. */
async function startWithShifts() {
  const piece = await startPiece();
  const { db } = piece.demo;
  const row = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(30) });
  const job = row.one('zombie-job');

  const addShift = (time: string) =>
    db.add('job-schedule-shifts', { job, 'start-at': db.calendar.at(30, time) });
  const [offered, unoffered] = [addShift('07:00'), addShift('08:00')];
  const addOffer = (type: string) =>
    db.add('tender-job-schedule-shifts', {
      tender: db.add(type, { job, status: 'accepted' }),
      'job-schedule-shift': offered,
    });
  const [customerOffer, workingShift] = [addOffer('customer-tenders'), addOffer('broker-tenders')];

  const plan = await piece.store.find('job-production-plan', row.id);
  const planShifts = piece.app.use(PlanShifts);
  await planShifts.fetchJobScheduleShiftsTask.perform(plan);

  return { ...piece, plan, planShifts, offered, unoffered, customerOffer, workingShift };
}

test("an offered shift is cancelled after the customer's offer, and one never offered is deleted", async () => {
  const { demo, plan, planShifts, offered, unoffered, customerOffer, workingShift } = await startWithShifts();

  await planShifts.cancelTask.perform(plan, withHolders(liveShiftsOf(plan)));

  const writes = demo.requests.filter(({ method }) => method !== 'GET');
  expect(writes.map(({ method, address }) => `${method} ${address.split('?')[0]}`)).toEqual([
    'POST /v1/tender-job-schedule-shift-cancellations',
    `PATCH /v1/${offered.handle}`,
    `DELETE /v1/${unoffered.handle}`,
  ]);
  expect([customerOffer, workingShift].every((offer) => offer.get('cancelled-at'))).toBe(true);
  expect(liveShiftsOf(plan)).toEqual([]);
});

test('a truck whose order the customer has cancelled is missing until its shift is cancelled, as it may be offered again', async () => {
  const { store, show, demo, plan, offered, customerOffer } = await startWithShifts();
  const offerAgain = (status: string) =>
    demo.db.add('tender-job-schedule-shifts', {
      tender: demo.db.add('broker-tenders', { job: offered.one('job'), status }),
      'job-schedule-shift': offered,
    });
  cancelTenderShift(customerOffer);
  offerAgain('rejected');

  const query = { filter: { id: plan.id }, meta: { job_schedule_shift: 'lineup_statuses' } };
  const [summary] = await store.query(SUMMARY_PLAN, { ...query, include: 'job-schedule-shifts' });
  const [linedUp] = await store.query('lineup-view-only.job-production-plan', {
    ...query,
    include: 'jobs.job-schedule-shifts',
  });
  expect([summary?.truckGaps, countedShiftsOf(linedUp ? [linedUp] : []).length]).toEqual([['2 open'], 2]);

  offerAgain('accepted');
  show(<ShiftList plan={plan} />);
  expect(await screen.findByText('Accepted')).toBeVisible();
});

test('a shift with a time card cannot be cancelled, alone or among others', async () => {
  const { app, demo, plan, planShifts, offered, unoffered, workingShift } = await startWithShifts();
  demo.db.add('time-cards', { 'tender-job-schedule-shift': workingShift, status: 'submitted' });
  await planShifts.fetchJobScheduleShiftsTask.perform(plan);

  await planShifts.cancelTask.perform(plan, withHolders(liveShiftsOf(plan)));

  expect([offered.get('cancelled-at'), demo.db.rowAt(unoffered.handle)]).toEqual([null, undefined]);
  expect(flashTexts(app)).toEqual(['1 of 2 shifts left out: now on a time card.']);
});

test("the plan form's list says which shifts are on a time card, or have a release", async () => {
  const { demo, show, plan, offered, workingShift } = await startWithShifts();
  demo.db.add('time-cards', { 'tender-job-schedule-shift': workingShift, status: 'submitted' });
  demo.db.add('material-purchase-order-releases', { 'job-schedule-shift': offered, token: 'K7-204' });
  show(<ShiftList plan={plan} />);

  const [row] = await screen.findAllByRole('listitem');
  expect(row).toHaveTextContent('Time card submitted · Release K7-204');
});

test('a shift can be cancelled while another still is, and none is cancelled twice', async () => {
  const { app, demo, plan, offered, unoffered } = await startWithShifts();
  const list = new ShiftListState(app, { plan });
  await list.load.wait();
  const confirm = app.use(Confirm);
  const [first, second] = liveShiftsOf(plan).map((shift) => [shift]);
  let respond = () => {};
  const until = new Promise<void>((resolve) => (respond = resolve));
  demo.faults.add({ method: 'POST', path: '/v1/tender-job-schedule-shift-cancellations', until });

  list.cancelTask.start(first ?? []);
  list.cancelTask.start(first ?? []);
  await waitFor(() => expect(confirm.current).toBeDefined());
  confirm.current?.answer(true);
  await waitFor(() => expect(demo.requests.some(({ method }) => method === 'POST')).toBe(true));
  expect(confirm.current).toBeUndefined();

  for (const shifts of [second, first]) {
    list.cancelTask.start(shifts ?? []);
    await waitFor(() => expect(confirm.current).toBeDefined());
    confirm.current?.answer(true);
    await waitFor(() => expect(confirm.current).toBeUndefined());
  }
  respond();
  await waitFor(() => expect(flashTexts(app)).toEqual(['The shift is now cancelled. Nothing was changed.']));
  expect(offered.get('cancelled-at')).toBeTruthy();
  expect(demo.db.rowAt(unoffered.handle)).toBeUndefined();
});

test('ticked shifts move when the planner types the minutes and presses Enter', async () => {
  const { demo, show, user, plan, offered } = await startWithShifts();
  show(<ShiftList plan={plan} />);

  await user.click(await screen.findByRole('checkbox', { name: 'Select the 7:00 AM CDT shift' }));
  await user.type(screen.getByRole('textbox', { name: 'Minutes to move by' }), '15{Enter}');

  await waitFor(() => expect(offered.text('start-at')).toBe(demo.db.calendar.at(30, '07:15')));
});

test("a colleague's move and one's own never add up, and a shift that is gone stops no other", async () => {
  const { app, demo, plan, offered, unoffered } = await startWithShifts();
  const { calendar } = demo.db;
  const third = demo.db.add('job-schedule-shifts', {
    job: unoffered.one('job'),
    'start-at': calendar.at(30, '09:00'),
  });
  const list = new ShiftListState(app, { plan });
  await app.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);
  list.selection.replace(liveShiftsOf(plan));
  list.moveMinutes = 60;
  await list.load.wait();

  offered.set({ 'start-at': calendar.at(30, '07:30') });
  unoffered.remove();
  await list.moveTask.perform();

  expect([offered, third].map((row) => row.text('start-at'))).toEqual(
    ['07:30', '10:00'].map((time) => calendar.at(30, time)),
  );
  expect(flashTexts(app)).toEqual(['2 of 3 shifts left out: 1 now at another time, 1 now deleted.']);
});

test('a driver who has checked in does so anew when ticked shifts go to the next day', async () => {
  const { app, store, demo } = await startPiece();
  const { db } = demo;
  const { plan: row, shift } = addWorkingShift(db, db.calendar.minutesAfter(60));
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  const plan = await store.find('job-production-plan', row.id);
  const list = new ShiftListState(app, { plan });
  await list.load.wait();

  list.selection.replace(liveShiftsOf(plan));
  list.moveMinutes = 1440;
  await list.moveTask.perform();

  await waitFor(() => expect(flashTexts(app).join()).toContain('who had checked in already'));
  expect(shift.many('service-events')).toEqual([]);
});

test.each([
  ['POST', '/v1/tender-job-schedule-shift-cancellations', 2],
  ['PATCH', '/v1/job-schedule-shifts', 2],
  ['DELETE', '/v1/job-schedule-shifts', 1],
] as const)('a refused %s of %s leaves %i shifts listed', async (method, path, count) => {
  const { demo, plan, planShifts } = await startWithShifts();
  demo.faults.add({ method, path, status: 422, detail: 'Too late' });

  await expect(planShifts.cancelTask.perform(plan, withHolders(liveShiftsOf(plan)))).rejects.toThrow(
    'Too late',
  );

  expect(liveShiftsOf(plan).filter((shift) => !shift.isDeleted && !shift.hasDirtyAttributes)).toHaveLength(
    count,
  );
});

test('a refused toggle is taken back and says why, and the next one is stored', async () => {
  const { show, user, demo, plan, workingShift } = await startWithShifts();
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/tender-job-schedule-shifts',
    status: 422,
    detail: 'Locked',
    times: 1,
  });

  show(<PlanShiftsSection plan={plan} view="accepted" onSelectView={() => {}} />);
  const [forAll, forOne] = await screen.findAllByRole('checkbox', { name: 'Trucker enters tickets' });
  if (!forAll || !forOne) throw new Error('The flags are missing');
  await user.click(forOne);

  await screen.findByText(/Error Toggling Trucker Can Create Material Transactions/);
  await screen.findByText(/Locked/);
  expect(forOne).toHaveProperty('checked', false);

  await user.click(forAll);
  await waitFor(() => expect(workingShift.flag('trucker-can-create-material-transactions')).toBe(true));
});

test("the planned shifts point out a new driver's first day, and a trucker's shift that was called off", async () => {
  const { show, demo, plan, unoffered, workingShift } = await startWithShifts();
  const { db } = demo;
  // In the demo server, every seventh driver has no earlier work.
  workingShift.set({ 'seller-operations-contact': db.add('users', { id: '7000', name: 'Nora New' }) });

  for (const shift of [unoffered, workingShift.one('job-schedule-shift')]) {
    db.add('tender-job-schedule-shifts', {
      tender: workingShift.one('tender'),
      'job-schedule-shift': shift,
      'cancelled-at': db.calendar.now,
    });
  }

  show(<PlannedShiftsView plan={plan} />);

  const remarks = (await screen.findAllByRole('listitem')).map((row) =>
    row.textContent.match(/New driver|First shift|was cancelled/g),
  );
  expect(remarks).toEqual([['New driver', 'First shift'], ['was cancelled']]);
});

test('only a shift that a trucker has accepted opens, with its driver and a way to enter a ticket', async () => {
  const { show, user, demo, plan, workingShift } = await startWithShifts();
  workingShift.set({ 'seller-operations-contact': demo.db.add('users', { id: '7000', name: 'Nora New' }) });
  show(<PlannedShiftsView plan={plan} />);

  const rows = within(await screen.findByRole('list', { name: 'Planned shifts' })).getAllByRole('button');
  expect(rows).toHaveLength(1);
  await user.click(rows[0] as HTMLElement);

  const card = within(await screen.findByRole('dialog', { name: 'Nora New' }));
  await card.findByText('Assignment');
  await user.click(card.getByRole('button', { name: 'New Ticket' }));
  await screen.findByRole('dialog', { name: 'New Ticket' });
});
