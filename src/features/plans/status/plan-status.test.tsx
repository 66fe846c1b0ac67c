import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Plan } from '@features/plans/frame/plan';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { formatDay } from '@lib/dates/format-in-zone';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { AbandonPlan } from './abandon-plan';
import { CancellationReasonTypeSelect } from './cancellation-reason-type-select';
import { PutOnHoldForm } from './put-on-hold-form';
import { StatusDialog, tonsWarning } from './status-dialog';

test.each([
  ['editing', 'abandoned', /^Abandoned Plan #\d+$/],
  ['complete', 'complete', /^Complete plan cannot be abandoned$/],
])('abandoning a plan that is %s leaves it %s', async (status, outcome, notice) => {
  const { app, store, show, user, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), { status });
  const [afterStatusChange, onCancel] = [vi.fn<() => void>(), vi.fn<() => void>()];

  const plan = await store.find('job-production-plan', row.id);

  show(<AbandonPlan {...{ plan, afterStatusChange, onCancel }} />);
  // A crew board has the job once for each of its days.
  await screen.findByText(new RegExp(`${formatDay(plan.startOn, 'ddd, MMM D')}\\. Its tenders`));
  await user.click(await screen.findByRole('button', { name: 'Abandon Plan' }));

  await waitFor(() => expect(outcome === 'abandoned' ? afterStatusChange : onCancel).toHaveBeenCalledOnce());
  expect(row.text('status')).toBe(outcome);
  expect(flashTexts(app)).toEqual([expect.stringMatching(notice)]);
});

test.each([
  ['scraps', (plan: Plan) => <StatusDialog plan={plan} newStatus="scrapped" onClose={() => {}} />],
  ['abandons', (plan: Plan) => <AbandonPlan plan={plan} />],
])('whoever %s a plan that was worked on is told of its time cards', async (_, dialogFor) => {
  const { store, show, demo } = await startPiece();
  const row = demo.db.all('job-production-plans').find((each) => each.many('time-cards').length > 1);
  const plan = await store.find('job-production-plan', row?.id ?? '');

  show(dialogFor(plan));
  await screen.findByText(new RegExp(`^${row?.many('time-cards').length} time cards will still be billed`));
});

test('whoever cancels a plan half way through its day reads how to end the day early', async () => {
  const { store, show, demo } = await startPiece();
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id);

  show(<StatusDialog plan={plan} newStatus="cancelled" onClose={() => {}} />);
  await screen.findByText(/\d tons have been delivered, .* and complete it\.$/);
});

test('whoever completes the plan of a coming day by mistake is told what its drivers will read', async () => {
  const { store, show, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), {
    'start-on': demo.db.calendar.day(1),
    status: 'approved',
  });
  const plan = await store.find('job-production-plan', row.id);

  show(<StatusDialog plan={plan} newStatus="complete" onClose={() => {}} />);
  await screen.findByText(/^This job has not begun/);
});

test('whoever cancels several plans at once reads how much they have delivered together', () => {
  const plans = [100, 50, null].map((tons) => ({ status: 'approved', tons }) as const);

  expect(tonsWarning(plans, 'cancelled')).toMatch(/^150 tons have been delivered/);
  expect(tonsWarning(plans, 'complete')).toBe('');
});

test('whoever cancels a plan in the morning reads which drivers are there already', async () => {
  const { store, show, demo } = await startPiece();
  const { db } = demo;
  const { plan: row, shift } = addWorkingShift(db, db.calendar.minutesAfter(60));
  row.set({ status: 'approved' });
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  const plan = await store.find('job-production-plan', row.id);

  show(<StatusDialog plan={plan} newStatus="cancelled" onClose={() => {}} />);
  await screen.findByText(/Checked in: .*\. No time card can be entered for a cancelled shift/);
});

test('whoever scraps a plan is told of the trucks that were ordered for it', async () => {
  const { app, store, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), {
    'start-on': demo.db.calendar.day(2),
    status: 'approved',
  });
  const shift = { job: row.one('zombie-job'), 'start-at': row.text('start-at') };
  for (const cancelledAt of [null, null, demo.db.calendar.now])
    demo.db.add('job-schedule-shifts', { ...shift, 'cancelled-at': cancelledAt });

  const plan = await store.find('job-production-plan', row.id);
  await plan.changeStatusTask.perform({ newStatus: 'scrapped' });
  expect(flashTexts(app).at(-1)).toMatch(/^Trucks may still come, unless you cancel them:\n.*: 2 shifts$/);
});

test('whoever calls off a plan and on again is told that its trucks are gone, and so is the first page', async () => {
  const { app, demo, store } = await startPiece();
  const plan = await store.find('job-production-plan', '6');

  await plan.changeStatusTask.perform({ newStatus: 'cancelled' });
  await plan.changeStatusTask.perform({ newStatus: 'uncancel' });

  expect(flashTexts(app).at(-1)).toMatch(/^The trucks are still cancelled/);
  const crewOnly = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });
  const filter = { id: [plan.id, crewOnly.id].join(',') };
  const summaries = await store.query(SUMMARY_PLAN, { ...SUMMARY_QUERY, filter });
  expect(Object.fromEntries(summaries.map(({ id, truckGaps }) => [id, truckGaps]))).toEqual({
    [plan.id]: ['no trucks'],
    [crewOnly.id]: [],
  });
});

test('a refused hold is taken off the plan and keeps its comment for the next try', async () => {
  const { store, show, user, demo } = await startPiece();
  const plan = await store.find('job-production-plan', '1');
  const onClose = vi.fn<() => void>();
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/job-production-plans',
    status: 422,
    detail: 'Too late',
    times: 1,
  });

  show(<PutOnHoldForm plan={plan} onClose={onClose} />);
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'Rain');
  await user.click(screen.getByRole('button', { name: 'Put on Hold' }));

  await screen.findByText(/Too late/);
  expect(plan.isOnHold).toBe(false);

  await user.click(screen.getByRole('button', { name: 'Put on Hold' }));

  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(demo.db.get('job-production-plans', 1).text('on-hold-comment')).toBe('Rain');
});

test('reasons are listed with capitals first', async () => {
  const { show, user, demo } = await startPiece();
  for (const reason of demo.db.all('job-production-plan-cancellation-reason-types')) reason.remove();
  for (const name of ['alpha', 'Beta'])
    demo.db.add('job-production-plan-cancellation-reason-types', { name });

  show(<CancellationReasonTypeSelect label="Reason" value={null} onChange={() => {}} />);
  await user.click(screen.getByRole('combobox', { name: 'Reason' }));

  expect((await screen.findAllByRole('option')).map((option) => option.textContent)).toEqual([
    'Beta',
    'alpha',
  ]);
});
