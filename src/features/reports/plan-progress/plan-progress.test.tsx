import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PROGRESS = '/browse/branches/1/monitor/plans';

async function ticketCounts() {
  const rows = within(await screen.findByRole('table', { name: 'Plans' })).getAllByRole('row');
  return new Set(rows.slice(1).map((row) => row.lastChild?.textContent));
}

test('a planner who has no plan on the next day stays named while the rows are narrowed to them', async () => {
  const { demo, user, visit } = await startApp({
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

  await visit(`${PROGRESS}?date=${demo.db.calendar.day(-1)}`);
  await screen.findByText('No plan matches');
  expect(screen.getByRole('combobox', { name: 'Planner' })).toHaveTextContent(name);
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

test('tickets that are still awaited are not counted as none', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });
  const release = demo.faults.hold({ path: '/v1/material-transactions' });
  await visit(PROGRESS);

  expect(await ticketCounts()).toEqual(new Set(['-']));
  release();
});
