import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { addDays } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { dryRun } from './apply-as-tried';
import { type ChangeSetDraft, valuesOf } from './change-set-draft';
import { ChangeSetDrafts } from './change-set-drafts';
import { ChangeSetForm } from './change-set-form';
import { followChangeSet } from './follow-change-set';

async function tryOut(
  { app, store, demo }: Awaited<ReturnType<typeof startPiece>>,
  customerId: string,
  choices: Partial<ChangeSetDraft>,
): Promise<void> {
  const drafts = app.use(ChangeSetDrafts);
  const draft = Object.assign(drafts.open(customerId), choices);
  const values = { ...valuesOf(draft), customerId };
  const { changeSet } = await spawn(store, () => dryRun(store, values));
  demo.finishWork();
  await spawn(changeSet, () => followChangeSet(changeSet));
  drafts.lastAttempts.set(customerId, { changeSet, values });
}

async function startDryRun(scopeStartOnMax: string | null = null, prepare?: (plan: Row) => void) {
  const piece = await startPiece();
  const { demo, user, show } = piece;
  const plan = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2031-01-03', status: 'editing' });
  prepare?.(plan);

  await tryOut(piece, '1', {
    scopeStartOnMin: '2031-01-03',
    scopeStartOnMax,
    kinds: ['startOn'],
    changeNewDaysOffset: 1,
  });

  const form = show(<ChangeSetForm customerId="1" />);
  const findApply = () => screen.findByRole('button', { name: /^Apply to 1 Plan/ });
  const apply = async () => {
    await user.click(await findApply());
    await user.click(await screen.findByRole('button', { name: 'Apply Changes' }));
  };
  return { ...piece, plan, form, findApply, apply };
}

test('changes that got no response cannot be applied again without another dry run', async () => {
  const { demo, findApply, apply } = await startDryRun();
  const button = await findApply();
  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-change-sets', drop: true });
  await apply();

  await screen.findByText('Could not apply the changes');
  expect(button).not.toBeInTheDocument();
  screen.getByText('This dry run is out of date');
});

test('whoever leaves while changes are being applied, and comes back, cannot apply them twice', async () => {
  const { demo, form, show, findApply, apply } = await startDryRun();
  const release = demo.faults.hold({ method: 'POST', path: '/v1/job-production-plan-change-sets' });
  await apply();
  form.unmount();

  show(<ChangeSetForm customerId="1" />);
  const button = await findApply();
  expect(button).toHaveAttribute('data-pending');

  release();
  await waitFor(() => {
    demo.finishWork();
    expect(button).not.toBeInTheDocument();
  });
});

test('nothing is applied when a colleague has moved a plan, or added one, since the dry run', async () => {
  const { demo, user, plan, apply } = await startDryRun();
  plan.set({ 'start-on': '2031-01-04' });
  const other = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2031-01-03', status: 'editing' });
  await apply();

  await waitFor(() => {
    demo.finishWork();
    screen.getByRole('button', { name: /^Apply to 2 Plans/ });
  });
  expect([plan.text('start-on'), other.text('start-on')]).toEqual(['2031-01-04', '2031-01-03']);

  await user.click(screen.getByRole('button', { name: /^Apply to 2 Plans/ }));
  await user.click(await screen.findByRole('button', { name: 'Apply Changes' }));
  await waitFor(() => {
    demo.finishWork();
    screen.getByText('The changes were applied to 2 plans');
  });
  expect([plan.text('start-on'), other.text('start-on')]).toEqual(['2031-01-05', '2031-01-04']);
});

test('whoever works elsewhere on the new day is named before the plans move', async () => {
  const { findApply } = await startDryRun('2031-01-03', (plan) => {
    const { db } = plan;
    const resource = db.get('laborers', 1);
    const onNewDay = { 'start-on': '2031-01-04', 'start-time': '07:00', 'job-name': 'Ash Road' };
    plan.set({ 'start-time': '07:00' });
    for (const each of [plan, addPlan(db.get('job-sites', 1), onNewDay)])
      db.add('labor-requirements', {
        'job-production-plan': each,
        'resource-classification': resource.one('labor-classification'),
        resource,
      });
  });

  await findApply();
  screen.getByText(/, Sat, Jan 4: Also on Ash Road$/);
});

test.each<[string, Partial<ChangeSetDraft>, RegExp]>([
  ['cancels', { kinds: ['status'], changeNewStatus: 'cancelled' }, /then leave out [\d,]+ tons/],
  ['moves', { kinds: ['startOn'], changeNewDaysOffset: 1 }, /: [\d,]+ tons have been delivered$/],
])('whoever %s a plan that is at work reads first what was delivered', async (_, change, warning) => {
  const piece = await startPiece();
  const plan = livePlanOf(piece.demo.db);
  const planner = piece.demo.db.add('users', { name: 'Ann' });
  plan.set({ planner });
  const customerId = plan.one('customer')?.id ?? '';

  await tryOut(piece, customerId, {
    ...change,
    scopePlannerIds: [planner.id],
    scopeStartOnMin: plan.text('start-on'),
  });
  piece.show(<ChangeSetForm customerId={customerId} />);
  await screen.findByText(warning);
});

test('whoever replaces a plant reads first which truckers would still send their trucks there, and with a release of it', async () => {
  const piece = await startPiece();
  const { db } = piece.demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': '2031-01-03', status: 'approved' });
  const plant = plan.one('job-production-plan-material-sites.material-site');
  const other = db.all('material-sites').find((site) => site !== plant);
  const job = plan.one('zombie-job');
  const addShift = (startSite: Row | undefined) =>
    db.add('job-schedule-shifts', { job, 'start-site': startSite, 'start-at': plan.text('start-at') });
  const truck = addShift(plant);
  addTender([truck], { seller: db.get('truckers', 1), status: 'accepted' });
  db.add('material-purchase-order-releases', {
    'job-schedule-shift': truck,
    'purchase-order': db.all('material-purchase-orders')[0],
    status: 'approved',
  });
  addTender([addShift(plan.one('job-site'))], { seller: db.get('truckers', 2), status: 'accepted' });

  await tryOut(piece, '1', {
    kinds: ['materialSite'],
    changeOldMaterialSiteId: plant?.id,
    changeNewMaterialSiteId: other?.id,
    scopeStartOnMin: '2031-01-03',
  });
  piece.show(<ChangeSetForm customerId="1" />);
  await screen.findByText(/^Already accepted: 1 shift \(Maldonado Trucking\)\./);
  screen.getByText(/^Already on these shifts: 1 release\./);
  screen.getByText(/^Driving minutes and picked routes stay/);
});

test('whoever cancels a whole day reads how many drivers are at work, not a long list of names', async () => {
  const piece = await startPiece();
  const { today } = piece.demo.db.calendar;

  await tryOut(piece, '1', {
    kinds: ['status'],
    changeNewStatus: 'cancelled',
    scopeStatuses: ['approved'],
    scopeStartOnMin: today,
    scopeStartOnMax: today,
  });
  piece.show(<ChangeSetForm customerId="1" />);
  await screen.findByText(/and the hours of \d+ drivers\./);
});

test('a dry run that the server refuses says so without checking the crews', async () => {
  const piece = await startPiece();
  const { demo } = piece;
  addPlan(demo.db.get('job-sites', 1), { 'start-on': '2031-01-03', status: 'editing' });
  const release = demo.faults.hold({ path: '/v1/labor-requirements' });

  await tryOut(piece, '1', {
    scopeStartOnMin: '2031-01-03',
    kinds: ['status', 'startOn'],
    changeNewStatus: 'cancelled',
    changeNewDaysOffset: 1,
  });
  piece.show(<ChangeSetForm customerId="1" />);
  await screen.findByText('1 of 1 plan cannot be changed');
  release();
});

test('a driver who had checked in for a plan that moves with others checks in again', async () => {
  let checkIn: Row | undefined;
  const { app, demo, plan, apply } = await startDryRun('2031-01-03', (row) => {
    const { db } = row;
    const job = row.one('zombie-job');
    const shift = db.add('tender-job-schedule-shifts', {
      tender: db.add('broker-tenders', { job, buyer: 'Broker|1', seller: 'Trucker|1', status: 'accepted' }),
      'job-schedule-shift': db.add('job-schedule-shifts', { job, 'start-at': row.text('start-at') }),
    });
    checkIn = db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  });
  vi.spyOn(app.use(NavHierarchy), 'today', 'get').mockReturnValue('2031-01-03');
  await apply();

  await waitFor(() => {
    demo.finishWork();
    expect(demo.db.find('service-events', checkIn?.id ?? '')).toBeUndefined();
  });
  expect(plan.text('start-on')).toBe('2031-01-04');
});

test('a change that is made again on a later day leaves the days between alone', async () => {
  const { clock, demo, show, user } = await startPiece();
  const today = demo.db.calendar.day(0);
  const form = show(<ChangeSetForm customerId="1" />);
  await user.click(screen.getByRole('button', { name: 'Start date' }));
  await user.type(screen.getByRole('textbox', { name: /^Move by/ }), '1');
  expect(screen.getByLabelText(/^First start date/)).toHaveValue(today);
  form.unmount();

  clock.advance(24 * 60 * 60_000);
  show(<ChangeSetForm customerId="1" />);
  expect(screen.getByRole('textbox', { name: /^Move by/ })).toHaveValue('1');
  expect(screen.getByLabelText(/^First start date/)).toHaveValue(addDays(today, 1));
});

test('whoever completes a plan that has not begun reads first what its drivers will see', async () => {
  const piece = await startPiece();
  const plan = livePlanOf(piece.demo.db);
  const planner = piece.demo.db.add('users', { name: 'Ann' });
  const tomorrow = new Date(piece.app.use(Clock).now().getTime() + 86_400_000).toISOString();
  plan.set({ planner, 'start-on': tomorrow.slice(0, 10), 'start-at': tomorrow });
  const customerId = plan.one('customer')?.id ?? '';

  await tryOut(piece, customerId, {
    kinds: ['status'],
    changeNewStatus: 'complete',
    scopePlannerIds: [planner.id],
    scopeStartOnMin: plan.text('start-on'),
  });
  piece.show(<ChangeSetForm customerId={customerId} />);
  await screen.findByText(/^Drivers of a job that has not begun/);
});
