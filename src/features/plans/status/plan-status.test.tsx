import { all } from '@core/tasks/waits';
import { PageRefresh } from '@data/polling/page-refresh';
import { addMove, addTrip, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Plan } from '@features/plans/frame/plan';
import { JPP_SHOW_META_OPTIONS } from '@features/plans/frame/plan-show-query';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { formatDay } from '@lib/dates/format-in-zone';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { CancellationReasonTypeSelect } from './cancellation-reason-type-select';
import { HoldNotice } from './hold-notice';
import { PlanStatusForm } from './plan-status-form';
import { PutOnHoldForm } from './put-on-hold-form';

const ask = (plan: Plan, newStatus: NewStatus, onClose = () => {}) => (
  <PlanStatusForm
    plans={[plan]}
    newStatus={newStatus}
    change={plan.changeStatusTask.perform}
    onClose={onClose}
  />
);

test('a draft is abandoned without a word to anybody, and its notice leads back to it', async () => {
  const { app, store, show, user, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'editing' });
  const onClose = vi.fn<() => void>();

  const plan = await store.find('job-production-plan', row.id);
  show(ask(plan, 'abandoned', onClose));
  // The dialog names the day, because a crew board shows a job once for each of its days.
  await screen.findByText(new RegExp(`, ${formatDay(plan.startOn, 'ddd, MMM D')}$`));
  await user.click(screen.getByRole('checkbox', { name: 'Do not notify anyone' }));
  await user.click(screen.getByRole('button', { name: 'Abandon Plan' }));

  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(row.text('status')).toBe('abandoned');
  const [action] = demo.db.where('job-production-plan-abandonments', { 'job-production-plan': row });
  expect(action?.flag('suppress-status-change-notifications')).toBe(true);
  expect(app.use(FlashMessages).queue.at(-1)?.options).toMatchObject({
    label: `Abandoned Plan #${row.id}`,
    message: 'Related tenders and shifts were cancelled (where possible).',
    query: { toResourceId: row.id },
  });
});

test('a plan that a colleague approves meanwhile is not abandoned', async () => {
  const { app, store, show, user, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'editing' });
  const onClose = vi.fn<() => void>();

  show(ask(await store.find('job-production-plan', row.id), 'abandoned', onClose));
  const button = await screen.findByRole('button', { name: 'Abandon Plan' });
  row.set({ status: 'approved' });
  await user.click(button);

  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(row.text('status')).toBe('approved');
  expect(demo.db.where('job-production-plan-abandonments', { 'job-production-plan': row })).toEqual([]);
  expect(flashTexts(app)).toEqual(['Approved plan cannot be abandoned']);
});

test.each(['scrapped', 'abandoned'] as const)(
  'the question before a plan is %s counts its time cards',
  async (newStatus) => {
    const { store, show, demo } = await startPiece();
    const row = demo.db.all('job-production-plans').find((each) => each.many('time-cards').length > 1);
    const plan = await store.find('job-production-plan', row?.id ?? '');

    show(ask(plan, newStatus));
    const question = await screen.findByText(/\d time cards will still be billed/);
    expect(question).toHaveTextContent(new RegExp(`\\b${row?.many('time-cards').length} time cards`));
    expect(question.textContent.includes('Only a manager can take this back')).toBe(newStatus === 'scrapped');
  },
);

test.each(['07:00', null])(
  'completing the plan of a coming day (%s) warns of what its drivers will read',
  async (time) => {
    const { store, show, demo } = await startPiece();
    const row = addPlan(demo.db.get('job-sites', 1), {
      'start-on': demo.db.calendar.day(1),
      'start-time': time,
      status: 'approved',
    });

    show(ask(await store.find('job-production-plan', row.id), 'complete'));
    await screen.findByText(/^Drivers of a job that has not begun/);
  },
);

test('nobody can cancel a plan before they can have read whose hours and which tons are lost', async () => {
  const { store, show, demo } = await startPiece();
  const { db } = demo;
  const { plan: row, shift } = addWorkingShift(db, db.calendar.minutesAfter(60));
  row.set({ status: 'approved' });
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  const plans = await all([row.id, livePlanOf(db).id].map((id) => store.find('job-production-plan', id)));

  const release = demo.faults.hold({ path: '/v1/job-production-plans' });
  show(<PlanStatusForm plans={plans} newStatus="cancelled" change={() => {}} onClose={() => {}} />);
  await screen.findByRole('dialog', { name: 'Cancel 2 Plans' });
  expect(screen.queryByRole('button', { name: 'Cancel 2 Plans' })).toBeNull();

  release();
  await screen.findByText(/then leave out \d+ tons and the hours of .*\. To end the day early/);
  screen.getByRole('button', { name: 'Cancel 2 Plans' });
});

test('whoever hesitates to cancel a plan also reads who has checked in meanwhile', async () => {
  const { app, store, show, user, demo } = await startPiece();
  const { db } = demo;
  const { plan: row, shift } = addWorkingShift(db, db.calendar.minutesAfter(60));
  row.set({ status: 'approved' });
  show(ask(await store.find('job-production-plan', row.id), 'cancelled'));
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'Rain');
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });

  act(() => app.use(PageRefresh).trigger());
  await screen.findByText(/then leave out the hours of Dale Kowalczyk/);
  expect(screen.getByRole('textbox', { name: 'Comment' })).toHaveValue('Rain');
});

test('a plan can be cancelled although there are no reasons to choose from', async () => {
  const { store, show, user, demo } = await startPiece();
  for (const reason of demo.db.all('job-production-plan-cancellation-reason-types')) reason.remove();
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });

  show(ask(await store.find('job-production-plan', row.id), 'cancelled'));
  await user.click(await screen.findByRole('button', { name: 'Cancel Plan' }));
  await waitFor(() => expect(row.text('status')).toBe('cancelled'));
});

test('the question before a plan of next week is cancelled speaks of no drivers at work, although the server is down', async () => {
  const { store, show, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), {
    'start-on': demo.db.calendar.day(7),
    status: 'approved',
  });
  const plan = await store.find('job-production-plan', row.id);

  demo.faults.add({ method: 'GET', path: '/v1/job-production-plans', status: 503 });
  show(ask(plan, 'cancelled'));
  await screen.findByText(/^Tenders and shifts are cancelled where possible/);
});

test('whoever scraps a plan is told of its trucks that are still to come or at work', async () => {
  const { app, store, demo } = await startPiece();
  const { calendar } = demo.db;
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });
  const coming = { 'start-at': calendar.minutesAfter(60), 'end-at': calendar.minutesAfter(120) };
  const atWork = { 'start-at': calendar.minutesAfter(-60), 'end-at': calendar.minutesAfter(60) };
  const over = { 'start-at': calendar.minutesAfter(-120), 'end-at': calendar.minutesAfter(-60) };
  for (const values of [coming, atWork, over, { ...coming, 'cancelled-at': calendar.now }])
    demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), ...values });

  const plan = await store.find('job-production-plan', row.id);
  await plan.changeStatusTask.perform({ newStatus: 'scrapped' });
  expect(flashTexts(app).at(-1)).toMatch(/^Trucks may still come or be at work\. .*\n.*: 2 shifts$/);
});

test.each([
  [0, 3, 1],
  [1, 3, 1],
  [2, 3, 0],
  [0, -1, 0],
  [1, -1, 1],
])(
  'with %i of 2 stops completed, a lowboy that sets out in %i days is named %i times when its plan is cancelled',
  async (done, days, count) => {
    const { app, store, demo } = await startPiece();
    const { db } = demo;
    const day = { 'start-on': db.calendar.day(3), status: 'approved' };
    const row = addPlan(db.get('job-sites', 1), { ...day, 'is-managing-crew-requirements': true });
    const need = db.add('equipment-requirements', {
      'job-production-plan': row,
      'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
      resource: 1,
      'is-validating-overlapping': false,
    });
    const trip = addTrip([addMove(need, db.calendar.at(3, '04:00'))]);
    trip.set({
      'job-production-plan': addPlan(db.get('job-sites', 2), { ...day, 'start-on': db.calendar.day(days) }),
    });
    for (const stop of stopsOf(trip).slice(0, done))
      db.add('equipment-movement-stop-completions', { stop, 'completed-at': db.calendar.now });

    const plan = await store.find('job-production-plan', row.id);
    await plan.changeStatusTask.perform({ newStatus: 'cancelled' });
    expect(
      flashTexts(app).filter((text) => /^A lowboy is still ordered\. .*\n.*: .+/.test(text)),
    ).toHaveLength(count);
  },
);

test.each(['unscrapped', 'approved', 'no longer on hold'] as const)(
  'a plan that is %s names the trucks that a dispatch has left out, for each of its days',
  async (change) => {
    const { app, store, demo, show, user } = await startPiece();
    const lineup = demo.db.add('lineups', { customer: 1 });
    demo.db.add('lineup-dispatches', { lineup });

    for (const day of [2, 3]) {
      const row = addPlan(demo.db.get('job-sites', 1), {
        'start-on': demo.db.calendar.day(day),
        'job-name': 'Main Street',
        'is-on-hold': change === 'no longer on hold',
        status: { unscrapped: 'scrapped', approved: 'submitted', 'no longer on hold': 'approved' }[change],
      });
      const shift = demo.db.add('job-schedule-shifts', {
        job: row.one('zombie-job'),
        'start-at': row.text('start-at'),
      });
      demo.db.add('lineup-job-schedule-shifts', { lineup, 'job-schedule-shift': shift, trucker: 1 });

      const plan = await store.find('job-production-plan', row.id, { meta: JPP_SHOW_META_OPTIONS });
      if (change !== 'no longer on hold') await plan.changeStatusTask.perform({ newStatus: change });
      else {
        const { unmount } = show(<HoldNotice plan={plan} />);
        await user.click(screen.getByRole('button', { name: 'Remove Hold' }));
        await waitFor(() => expect(screen.queryByText('This plan is on hold')).toBeNull());
        unmount();
      }
    }
    expect(flashTexts(app).at(-1)).toMatch(/^Trucks are not ready.*\nMain Street.*\nMain Street.*: 1 shift$/);
  },
);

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
