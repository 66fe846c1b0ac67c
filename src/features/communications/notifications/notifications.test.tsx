import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { SessionUser } from '@session/user/session-user';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { Attention } from './attention';

test('who manages no customer asks for no batches or invoices, and has none', async () => {
  const { app, demo } = await startSession({ as: 'driver' });
  const attention = app.use(Attention);
  expect(attention.unprocessedBatches.count).toBeUndefined();
  const asked = demo.requests.length;

  await attention.unprocessedBatches.load();
  await attention.unprocessedInvoices.load();

  expect(attention.unprocessedBatches.count).toBe(0);
  expect(attention.unprocessedInvoices.count).toBe(0);
  expect(demo.requests).toHaveLength(asked);
});

test('a customer’s manager has the batches and the invoices of that customer only', async () => {
  const { app, demo } = await startSession({ as: 'customer' });
  const attention = app.use(Attention);
  demo.db.add('organization-invoices-batches', { organization: 'Customer|2', status: 'not_processed' });
  const batch = demo.db.add('organization-invoices-batches', {
    organization: 'Customer|1',
    status: 'not_processed',
  });

  // The batches and invoices do not depend on this kind of membership.
  demo.faults.add({ path: '/v1/developer-memberships', status: 403 });
  app.use(SessionUser).membershipOptions.retry();

  const batches = await attention.unprocessedBatches.load();
  const invoices = await attention.unprocessedInvoices.load();

  expect(batches.map(({ id }) => id)).toContain(batch.id);
  expect(new Set(batches.map(({ customerId }) => customerId))).toEqual(new Set(['1']));
  expect(new Set(invoices.map(({ customerId }) => customerId))).toEqual(new Set(['1']));

  expect(attention.unprocessedInvoices.count).toBe(invoices.length);
  for (const { id } of invoices) demo.db.get('invoices', id).set({ status: 'voided' });
  await attention.unprocessedInvoices.load();
  expect(attention.unprocessedInvoices.count).toBe(0);
});

test('a file that is ready by now is still loaded by the page of its batch, with its text', async () => {
  const { app, demo, store } = await startSession({ as: 'customer' });
  const batch = demo.db.add('organization-invoices-batches', {
    organization: 'Customer|1',
    status: 'not_processed',
  });
  const row = demo.db.add('organization-invoices-batch-files', {
    'organization-invoices-batch': batch,
    status: 'processing',
  });
  const file = await store.find('organization-invoices-batch-file', row.id);

  row.set({ status: 'processed', body: 'Invoice,Amount' });
  await app.use(Attention).unprocessedBatches.load();
  expect(file.status).toBe('processing');
});

test("a trucker's dispatcher hears of no other company's shifts", async () => {
  const { app, demo } = await startSession({ as: 'trucker' });
  for (const event of demo.db.all('service-events')) event.remove();

  const shifts = await app.use(Attention).shiftsWithoutCheckIn.load();

  expect(new Set(shifts.map((shift) => shift.jobScheduleShift?.acceptedTruckerId))).toEqual(new Set(['1']));
});

test('the lists leave a place for what the user opens, and none passes for empty before its turn', async () => {
  const { app, demo } = await startSession({
    as: 'customer',
    prepare: ({ db }) => db.add('broker-memberships', { user: 3, organization: 'Broker|1', kind: 'manager' }),
  });
  const attention = app.use(Attention);
  const release = demo.faults.hold({ path: /action-items|shifts|invoices/ });

  attention.toggle();
  await waitFor(() => expect(attention.unprocessedBatches.task.isRunning).toBe(true));
  expect(attention.unprocessedInvoices.isLoading).toBe(true);
  await app.use(QueryAll).perform('craft');

  release();
  await waitFor(() => expect(attention.unprocessedInvoices.isLoading).toBe(false));
});

test('the action items load although it cannot be read where the user is a member', async () => {
  const { app, demo } = await startSession();
  const attention = app.use(Attention);
  demo.faults.add({ path: '-memberships?', status: 500 });
  app.use(SessionUser).membershipOptions.retry();

  attention.toggle();
  await waitFor(() => expect(attention.actionItems.count).toBeDefined());
});

test('an action item stops counting as soon as it is completed', async () => {
  const { app, demo } = await startSession();
  const attention = app.use(Attention);
  const row = demo.db.add('action-items', { title: 'Order cones', 'responsible-organization': 'Broker|1' });
  demo.db.add('action-item-team-members', { 'action-item': row, user: app.use(SessionUser).userId });

  const items = await attention.actionItems.load();
  const item = items.find(({ id }) => id === row.id);
  if (item) await saveValues(item, { completedOn: demo.db.calendar.day(0) });

  expect(attention.actionItems.count).toBe(items.length - 1);
});

test('shifts count while they start within half an hour or did within the last 13½ hours, without a check-in', async () => {
  const { app, demo, clock } = await startSession();
  const [shift] = demo.db
    .where('tender-job-schedule-shifts', { 'cancelled-at': null })
    .filter((each) => each.one('tender')?.is('broker-tenders'))
    .filter(
      (each) => each.one('tender')?.text('status') === 'accepted' && each.many('time-cards').length === 0,
    );
  for (const event of shift?.many('service-events') ?? []) event.remove();

  const isCounted = async (minutes: number) => {
    shift
      ?.one('job-schedule-shift')
      ?.set({ 'start-at': new Date(clock.now().getTime() + minutes * 60_000).toISOString() });
    const shifts = await app.use(Attention).shiftsWithoutCheckIn.load();
    return shifts.some(({ id }) => id === shift?.id);
  };

  expect([await isCounted(-825), await isCounted(-780), await isCounted(20), await isCounted(45)]).toEqual([
    false,
    true,
    true,
    false,
  ]);
});

test('the title bar opens the lists of what waits, and action items narrow to those without a due date', async () => {
  const add = { 'responsible-organization': 'Broker|1', status: 'open' };
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare: ({ db }) => {
      for (const [title, dueOn, deletedAt] of [
        ['Order cones', null, null],
        ['Call the plant', db.calendar.day(1), null],
        ['Deleted', null, db.calendar.now],
      ] as const) {
        const item = db.add('action-items', { ...add, title, 'due-on': dueOn, 'deleted-at': deletedAt });
        db.add('action-item-team-members', { 'action-item': item, user: 2 });
      }
    },
  });

  await user.click(await screen.findByRole('button', { name: /^Notifications/ }));
  const panel = within(await screen.findByRole('dialog', { name: 'Notifications' }));
  await user.click(await panel.findByRole('button', { name: /^My action items/ }));
  await panel.findByRole('link', { name: 'Order cones' });
  panel.getByRole('link', { name: 'Call the plant' });
  expect(panel.queryByRole('link', { name: 'Deleted' })).toBeNull();

  await user.click(panel.getByRole('button', { name: 'Settings of My action items' }));
  demo.faults.add({ path: '/v1/action-items', status: 422, detail: 'Not now', times: 1 });
  await user.click(panel.getByRole('radio', { name: 'No due date' }));
  await panel.findByText('Not now');
  expect(panel.queryByRole('link', { name: 'Call the plant' })).toBeNull();

  await user.click(panel.getByRole('button', { name: 'Try again' }));
  await panel.findByRole('link', { name: 'Order cones' });
  expect(panel.queryByRole('link', { name: 'Call the plant' })).toBeNull();
  expect(decodeURIComponent(demo.requests.at(-1)?.address ?? '')).toMatch(/filter\[due-on\]=(&|$)/);
});

test('action items that are due by today are those of the new day after midnight', async () => {
  const { user, clock } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare({ db }) {
      const dueOn = db.calendar.day(1);
      const item = db.add('action-items', {
        title: 'Call the plant',
        status: 'open',
        'responsible-organization': 'Broker|1',
        'due-on': dueOn,
      });
      db.add('action-item-team-members', { 'action-item': item, user: 2 });
    },
  });
  const open = async () => {
    await user.click(await screen.findByRole('button', { name: /^Notifications/ }));
    return within(await screen.findByRole('dialog', { name: 'Notifications' }));
  };
  const panel = await open();
  await user.click(await panel.findByRole('button', { name: /^My action items/ }));
  await panel.findByRole('link', { name: 'Call the plant' });
  await user.click(panel.getByRole('button', { name: 'Settings of My action items' }));
  await user.click(panel.getByRole('radio', { name: 'By today' }));
  await waitFor(() => expect(panel.queryByRole('link', { name: 'Call the plant' })).toBeNull());

  await user.keyboard('{Escape}');
  clock.advance(24 * 3_600_000);
  await (await open()).findByRole('link', { name: 'Call the plant' });
});

test('the bell counts of its own accord', async () => {
  await startApp({
    as: 'planner',
    at: '/browse',
    hasLateRequests: true,
    prepare: ({ db }) => {
      const item = db.add('action-items', {
        title: 'Order cones',
        'responsible-organization': 'Broker|1',
        status: 'open',
      });
      db.add('action-item-team-members', { 'action-item': item, user: 2 });
    },
  });

  expect(await screen.findByRole('button', { name: /^Notifications: \d+ item/ })).toBeVisible();
});
