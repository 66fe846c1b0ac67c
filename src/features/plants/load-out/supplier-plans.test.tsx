import { PageRefresh } from '@data/polling/page-refresh';
import { act, screen, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test("a supplier's day can be limited to the plans of a foreman, in the lists and in the charts", async () => {
  const { user } = await startApp({ as: 'supplier', at: '/browse/branches/1/material-suppliers/1/plans' });
  const [chart] = await screen.findAllByRole('figure', { name: 'Load-out over the day' });
  expect(within(chart as HTMLElement).getByText(/^Orchard Street/)).toBeDefined();

  await pickOption(user, 'Foremen', 'Walt Haugen');
  expect(screen.queryAllByText(/^Orchard Street/)).toEqual([]);
  expect(screen.getAllByText(/^Collector Road/)).toHaveLength(2);
});

test("a supplier's day follows what becomes of its plans", async () => {
  const { app, demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/plans',
  });
  await screen.findAllByText(/^Orchard Street/);
  for (const plan of demo.db.where('job-production-plans', { 'start-on': demo.db.calendar.today }))
    plan.set({ status: 'cancelled' });

  act(() => app.use(PageRefresh).trigger());
  await screen.findByText('No plans on this day');
});

test('a plan that has no start time yet counts at its plant, which says what it lacks', async () => {
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/plans',
    prepare({ db }) {
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.today }))
        if (plan.text('job-name') === 'Ridge Road Widening') plan.set({ 'start-time': null });
    },
  });

  await screen.findAllByText(/once these plans are complete: Ridge Road Widening .*\(start time\)/);
});

test("a supplier without an active site does not ask for everybody's plans", async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/plans',
    prepare({ db }) {
      for (const site of db.where('material-sites', { 'material-supplier': 1 }))
        site.set({ 'operating-status': 'inactive' });
    },
  });

  await screen.findByText('No plans on this day');
  expect(demo.requests.filter(({ address }) => address.includes('/job-production-plans'))).toEqual([]);
});
