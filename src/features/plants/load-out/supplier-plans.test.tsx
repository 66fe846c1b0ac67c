import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { formatDay } from '@lib/dates/format-in-zone';
import { act, screen, waitFor, within } from '@testing-library/react';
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

test('a page that is left open overnight goes on to the next day, also after a look at another', async () => {
  const { app, clock, demo, user } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/plans',
  });
  const buttonOf = (days: number) => ({ name: formatDay(demo.db.calendar.day(days), 'ddd, MMM D, YYYY') });
  await user.click(await screen.findByRole('button', { name: 'Previous day' }));
  await screen.findByRole('button', buttonOf(-1));
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await screen.findByRole('button', buttonOf(0));
  await screen.findAllByText(/^Orchard Street/);

  const tomorrow = buttonOf(1);
  clock.advance(24 * 3_600_000);
  act(() => app.use(PageRefresh).trigger());
  await screen.findByRole('button', tomorrow);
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

test('work that has begun after midnight is named on the page of the evening before, which leads to it', async () => {
  const { user } = await startApp({
    as: 'supplier',
    now: new Date('2026-06-11T06:30:00Z'),
    at: '/browse/branches/1/material-suppliers/1/plans',
    prepare({ db }) {
      const isOfSupplier = (plan: Row) =>
        plan
          .many('job-production-plan-material-sites.material-site')
          .some((site) => site.one('material-supplier')?.id === '1');

      db.where('job-production-plans', { 'start-on': db.calendar.today })
        .find(isOfSupplier)
        ?.set({ 'job-name': 'Night Paving', 'start-time': '00:30', status: 'approved' });
    },
  });

  await screen.findByText(/^Also at work now: Night Paving/);
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await waitFor(() => expect(screen.queryByText(/^Also at work now/)).toBeNull());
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
