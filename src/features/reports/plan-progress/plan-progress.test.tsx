import { PageRefresh } from '@data/polling/page-refresh';
import { addPlan } from '@demo/domains/plans/add-plan';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PROGRESS = '/browse/branches/1/monitor/plans';

async function ticketCounts() {
  const rows = within(await screen.findByRole('table', { name: 'Plans' })).getAllByRole('row');
  return new Set(rows.slice(1).map((row) => row.lastChild?.textContent));
}

test('a planner who has no plan on another day stays named while the rows are narrowed to them', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: PROGRESS,
    prepare({ db }) {
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.day(-1) }))
        plan.set({ planner: null });
    },
  });
  await user.click(await screen.findByRole('combobox', { name: 'Planner' }));
  const [option] = await screen.findAllByRole('option');
  const name = option?.textContent ?? '';
  await user.click(option ?? document.body);

  await user.click(screen.getByRole('button', { name: 'Previous day' }));
  await screen.findByText('No plan matches');
  expect(screen.getByRole('combobox', { name: 'Planner' })).toHaveTextContent(name);
});

test('the progress shows although the server refuses the start times', async () => {
  await startApp({
    as: 'planner',
    at: PROGRESS,
    prepare: ({ faults }) => faults.add({ path: '/v1/job-production-plans', status: 422 }),
  });

  const table = within(await screen.findByRole('table', { name: 'Plans' }));
  expect(table.getAllByRole('progressbar').length).toBeGreaterThan(1);
});

test('a plan without a start time has none in its column, and not midnight', async () => {
  await startApp({
    as: 'planner',
    at: PROGRESS,
    prepare({ db }) {
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.today }))
        plan.set({ 'start-time': plan.text('job-name') === 'Evening Patching' ? '06:15' : null });
    },
  });

  await screen.findByText(/^6:15 AM/);
  expect(screen.queryByText(/^12:00 AM/)).toBeNull();
});

test('tickets that were taken back are not counted', async () => {
  await startApp({
    as: 'planner',
    at: PROGRESS,
    prepare({ db }) {
      for (const [index, ticket] of db.all('material-transactions').entries())
        ticket.set(index % 2 ? { status: 'invalidated' } : { 'is-voided': true });
    },
  });

  await waitFor(async () => expect(await ticketCounts()).toEqual(new Set(['0'])));
});

test('once a plan has other tons, its tickets alone are asked for again', async () => {
  const { demo, app, networkIdle } = await startApp({ as: 'planner', at: PROGRESS });
  await waitFor(async () => expect(await ticketCounts()).not.toContain('-'));

  const asked = () =>
    demo.requests
      .map(({ address }) => decodeURIComponent(address))
      .filter((address) => address.includes('/v1/material-transactions?'))
      .map((address) => /\[job-production-plan\]=([\d,]+)/.exec(address)?.[1] ?? '');
  const before = asked();
  const planIds = before.flatMap((ids) => ids.split(','));
  const ticket = demo.db
    .all('material-transactions')
    .find((each) => planIds.includes(each.one('job-production-plan')?.id ?? ''));

  ticket?.set({ 'is-voided': true });
  act(() => app.use(PageRefresh).trigger());
  await networkIdle();

  await waitFor(() => expect(asked().slice(before.length)).toEqual([ticket?.one('job-production-plan')?.id]));
});

test('tickets that are still awaited are not counted as none', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });
  const release = demo.faults.hold({ path: '/v1/material-transactions' });
  await visit(PROGRESS);

  expect(await ticketCounts()).toEqual(new Set(['-']));
  release();
});

test('after a refused request, only the plans that it was for are asked for again', async () => {
  const { demo, user } = await startApp({
    as: 'planner',
    at: PROGRESS,
    prepare({ db, faults }) {
      for (let count = 0; count < 11; count++)
        addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.today, status: 'approved' });
      faults.add({ path: '/v1/material-transactions', status: 500, delay: 300, after: 1, times: 1 });
    },
  });
  const asked = () =>
    demo.requests.flatMap(
      ({ address }) =>
        /material-transactions\?.*\[job-production-plan\]=([\d,]+)/.exec(decodeURIComponent(address))?.[1] ??
        [],
    );

  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  await waitFor(async () => expect(await ticketCounts()).not.toContain('-'));
  expect(asked().filter((ids) => ids === asked()[0])).toHaveLength(1);
});
