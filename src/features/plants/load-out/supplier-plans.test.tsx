import { PageRefresh } from '@data/polling/page-refresh';
import { addTicket } from '@demo/domains/tickets/add-ticket';
import { LIVE_PLAN_NAME } from '@demo/domains/truck-movements/live-plan';
import { formatDay, formatInZone } from '@lib/dates/format-in-zone';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

test("a supplier's day can be limited to the plans of a foreman, in the lists and in the charts", async () => {
  const { user } = await startApp({ as: 'supplier', at: '/browse/branches/1/material-suppliers/1/plans' });
  const [chart] = await screen.findAllByRole('figure', { name: 'Load-out over the day' });
  expect(within(chart as HTMLElement).getByText(/^Orchard Street/)).toBeDefined();

  await pickOption(user, 'Foremen', 'Walt Haugen');
  expect(screen.queryAllByText(/^Orchard Street/)).toEqual([]);
  expect(screen.getAllByText(/^Collector Road/)).toHaveLength(2);
});

test('a plant reads for whom each job is, how far away, and whether it is approved or on hold', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-sites/1/plans',
    prepare({ db }) {
      const plans = db.where('job-production-plans', { 'start-on': db.calendar.today });
      for (const plan of plans)
        plan.set({ 'calculated-miles': 12.34, contractor: null, status: 'approved', 'is-on-hold': true });
      plans
        .find((plan) => plan.text('job-name')?.startsWith('Orchard Street'))
        ?.set({ contractor: db.add('contractors', { name: 'County Roads' }), status: 'editing' });
    },
  });

  const chart = await screen.findByRole('figure', { name: 'Load-out over the day' });
  expect(within(chart).getByText(/^Orchard Street/)).toHaveTextContent(
    / · Editing · County Roads · 12.3 miles$/,
  );
  const customer = demo.db.get('customers', 1).text('company-name') ?? '';
  expect(within(chart).getByText(/^Collector Road/)).toHaveTextContent(` · ${customer} · 12.3 miles`);
  // Beside the trucks that have checked in.
  await screen.findAllByText(/^On hold · \d+ of \d+$/);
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

test('a plant reads when the first truck of a job loads, although only the start at the job site was set', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/plans',
    prepare({ db }) {
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.today }))
        if (plan.text('job-name') === 'Ridge Road Widening')
          plan.set({ 'start-time': null, 'explicit-job-site-start-time': '07:30' });
    },
  });

  const [plan] = demo.db.where('job-production-plans', { 'job-name': 'Ridge Road Widening' });
  const loadsAt = formatInZone(
    plan?.text('calculated-material-site-start-at'),
    'h:mm A',
    demo.db.calendar.zone,
  );
  const items = await screen.findAllByRole('listitem');
  expect(loadsAt).toMatch(/^6:/);
  expect(items.some(({ textContent: text }) => text.startsWith('Ridge') && text.includes(loadsAt))).toBe(
    true,
  );
});

test.each([
  ['plans', /On hold ?Approved/],
  ['plans', /Ridge Road Widening.{0,30} · On hold · /],
  ['schedule', /Ridge Road Widening.{0,200}On hold/],
  ['material-sites/1/monitor', /On hold ?Approved/],
])('a plant that would mix for a plan on hold reads so on its page "%s": %s', async (page, text) => {
  await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/${page}`,
    prepare({ db }) {
      for (const plan of db.where('job-production-plans', { 'start-on': db.calendar.today }))
        plan.set({ status: 'approved', 'is-on-hold': true });
    },
  });

  await waitFor(() => expect(document.body).toHaveTextContent(text));
});

test('a plant reads which plan its figures lack, and can load that plan’s loads again', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-sites/1/plans',
    prepare({ faults }) {
      const path = '/v1/job-production-plan-supply-demand-balance-calculators';
      faults.add({ method: 'POST', path, status: 503, detail: 'Too busy', times: 1 });
    },
  });

  const warning = await screen.findByRole('alert');
  expect(warning).toHaveTextContent(/^The loads of these plans are missing: [^,]+Too busy/);

  await user.click(within(warning).getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(warning).not.toBeInTheDocument());
});

test("before dawn a plant sees the new day's plans, and is led to last night's job while it goes on", async () => {
  const { user } = await startApp({
    as: 'supplier',
    now: new Date('2026-06-11T08:30:00Z'),
    at: '/browse/branches/1/material-suppliers/1/plans',
  });

  await screen.findByRole('button', { name: 'Thu, Jun 11, 2026' });
  await screen.findByText(new RegExp(`^Also at work now: ${LIVE_PLAN_NAME}`));
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByRole('button', { name: 'Wed, Jun 10, 2026' });
  expect(screen.queryByText(/^Also at work now/)).toBeNull();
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

test('a material that was hauled but not planned counts among the materials of the plant', async () => {
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-sites/1/plans',
    prepare({ db }) {
      const [plan] = db.where('job-production-plans', {
        'job-name': 'Orchard Street Resurfacing',
        'start-on': db.calendar.today,
      });
      const [materialType] = db.where('material-types', { name: 'CA-6 Crushed Stone' });
      assert(materialType);
      addTicket(
        db,
        {
          at: db.calendar.minutesAfter(-60),
          tons: 21,
          ticketNumber: 1,
          status: 'accepted',
          materialSite: db.get('material-sites', 1),
          materialType,
        },
        { 'job-production-plan': plan },
      );
    },
  });

  const table = within(await screen.findByRole('table', { name: 'Materials' }));
  expect(table.getAllByRole('row').map((row) => row.textContent)).toContain('CA-6 Crushed Stone0-21');
});

test('a chart warns of many trucks from the frequency that the user has chosen', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-sites/1/plans',
  });
  const chart = await screen.findByRole('figure', { name: 'Load-out over the day' });
  const warnings = () => chart.querySelectorAll('rect[fill*="--red"]').length;
  const before = warnings();

  await user.click(screen.getByRole('button', { name: 'Chart settings' }));
  await pickOption(user, 'Warn if a truck comes every', '15 minutes');
  await waitFor(() => expect(warnings()).toBeGreaterThan(before));
});
