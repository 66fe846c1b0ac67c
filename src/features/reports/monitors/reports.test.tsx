import type { DemoServer } from '@demo/server/demo-server';
import { addToDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { LocalSettings } from '@platform/storage/local-settings';
import { Comparison } from '@records/report-cards/comparison';
import { ReportCard } from '@records/report-cards/report-card';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { describe, expect, test, vi } from 'vitest';
import { ReportCardTable } from '../report-cards/report-card-table';

const BRANCH = '/browse/branches/1';
const SHIFT_SUMMARIES = { method: 'POST', path: '/v1/shift-summaries' };

/** Returns the requests that the client has sent, oldest first. */
const asked = ({ db }: DemoServer, type = 'shift-summaries') =>
  db.all(type).map((row) => ({
    days: [row.text('start-on'), row.text('end-on')],
    groupBy: row.get('group-by'),
    filters: row.get('filters'),
    startAtMax: row.stored['start-at-max'] ?? null,
  }));

const firstCells = (table: HTMLElement) =>
  [...table.querySelectorAll('td:first-child')].map((cell) => cell.textContent);

describe('Shift Analytics', () => {
  const ANALYTICS = `${BRANCH}/monitor/shifts`;

  test('sends the branch and the filters of the address, and the default for what is malformed', async () => {
    const { demo, networkIdle } = await startApp({
      as: 'planner',
      at: `${ANALYTICS}?startOn=2024-13-45&levels=customer,nonsense,date&trucker=2&job-number=24-1&businessUnit=1`,
    });
    await networkIdle();

    await waitFor(() =>
      expect(asked(demo)).toMatchObject([
        {
          days: [demo.db.calendar.day(-7), demo.db.calendar.today],
          groupBy: ['customer', 'date'],
          filters: { broker: '1', trucker: '2', job_number: '24-1', business_unit: '1' },
        },
      ]),
    );
  });

  test('the months of two years are told apart', async () => {
    const { demo } = await startApp({
      as: 'planner',
      at: `${ANALYTICS}?startOn=2025-12-01&endOn=2026-12-31&levels=trucker,month`,
    });

    await waitFor(() => expect(asked(demo).at(-1)?.groupBy).toEqual(['trucker', 'year', 'month']));
  });

  test('a sort drops the total row and asks for nothing; a further level asks again', async () => {
    const { user, demo, router, networkIdle } = await startApp({ as: 'planner', at: ANALYTICS });
    const table = await screen.findByRole('table', { name: 'Shifts' });
    expect(firstCells(table).at(-1)).toBe('Total');

    await user.click(within(table).getByRole('button', { name: 'Tons' }));
    await networkIdle();
    expect(firstCells(table)).not.toContain('Total');
    expect(router.current?.query.sort).toBe('-tons_sum');
    expect(asked(demo)).toHaveLength(1);

    await user.click(screen.getByRole('button', { name: 'Add Level' }));
    await user.click(await screen.findByRole('menuitem', { name: 'Driver' }));
    await within(table).findByRole('button', { name: 'Driver' });
    expect(asked(demo).at(-1)?.groupBy).toEqual(['trucker', 'driver']);
  });

  test('a slow response never replaces a newer one, and a refusal leaves the figures beside the error', async () => {
    const { demo, visit, networkIdle } = await startApp({ as: 'planner', at: ANALYTICS });
    const table = await screen.findByRole('table', { name: 'Shifts' });

    const release = demo.faults.hold({ ...SHIFT_SUMMARIES, times: 1 });
    await visit(`${ANALYTICS}?levels=planner`);
    await visit(`${ANALYTICS}?levels=customer`);
    await within(table).findByRole('button', { name: 'Customer' });
    release();
    await act(networkIdle);
    expect(firstCells(table)).toContain('Tri-Cities Paving');

    demo.faults.add({ ...SHIFT_SUMMARIES, status: 422, detail: 'Too many days' });
    await visit(`${ANALYTICS}?levels=date`);
    await screen.findByText(/Too many days/);
    expect(firstCells(table)).toContain('Tri-Cities Paving');
  });

  test('an administrator narrows all branches down to a trucker of one, whom another branch clears', async () => {
    const { user, demo, router } = await startApp({ at: '/monitor/admin/shifts' });
    await screen.findByRole('table', { name: 'Shifts' });
    expect(screen.queryByRole('combobox', { name: 'Trucker' })).toBeNull();

    const [branch, other] = demo.db.all('brokers').map((row) => row.text('company-name'));
    await pickOption(user, 'Branch', branch ?? '');
    await pickOption(user, 'Trucker', 'Maldonado Trucking');
    await waitFor(() => expect(asked(demo).at(-1)?.filters).toEqual({ broker: '1', trucker: '1' }));

    await pickOption(user, 'Branch', other ?? '');
    await waitFor(() => expect(router.current?.query).toEqual({ branch: '2' }));
  });

  test('a trucker is not shown what the customers are charged', async () => {
    const { demo } = await startApp({ as: 'trucker', at: `${BRANCH}/truckers/1/monitor/shifts` });
    const table = await screen.findByRole('table', { name: 'Shifts' });

    expect(within(table).queryByRole('button', { name: 'Revenue' })).toBeNull();
    expect(asked(demo)[0]?.filters).toEqual({ trucker: '1' });
  });
});

test.each([
  ['planner', BRANCH, ['week', 'trucker'], { broker: '1' }],
  ['admin', '', ['week', 'broker'], {}],
] as const)('the %s reads how full the past week was', async (as, place, groupBy, filters) => {
  const { demo } = await startApp({
    as,
    at: `${place}/monitor/${place ? '' : 'admin/'}vaticor-utilization?summaryLevel=junk`,
  });
  await screen.findByRole('table', { name: 'Shifts' });

  const { today } = demo.db.calendar;
  expect(asked(demo)).toMatchObject([{ days: [demo.db.calendar.day(-7), today], groupBy, filters }]);
});

describe('check-ins', () => {
  test('a trucker’s card leads to its drivers’, for the same range', async () => {
    const { user, demo, router } = await startApp({
      as: 'planner',
      at: `${BRANCH}/monitor/check-ins?selectedNamedDateRange=last_one_week&startOn=junk&startAtMax=junk`,
    });
    const days = [demo.db.calendar.day(-8), demo.db.calendar.day(-1)];

    await user.click(await screen.findByRole('button', { name: 'Maldonado Trucking' }));
    await screen.findByRole('table', { name: 'By Driver' });

    expect(router.current?.query.selectedNamedDateRange).toBe('last_one_week');
    expect(asked(demo)).toEqual([
      { days, startAtMax: null, groupBy: ['customer'], filters: { broker: '1' } },
      { days, startAtMax: null, groupBy: ['trucker'], filters: { broker: '1' } },
      { days, startAtMax: null, groupBy: ['driver'], filters: { trucker: '1' } },
    ]);
  });

  test('a refused summary of the customers is not followed by that of the truckers', async () => {
    const { demo, visit } = await startApp({ as: 'planner', at: `${BRANCH}/monitor` });
    demo.faults.add({ ...SHIFT_SUMMARIES, status: 422, detail: 'Too many days', times: 1 });

    await visit(`${BRANCH}/monitor/check-ins`);
    await screen.findByText(/Too many days/);
    expect(asked(demo)).toEqual([]);
  });

  test('a customer opens one trucker’s drivers in place, and they are gone after leaving', async () => {
    const address = `${BRANCH}/customers/1/monitor/check-ins`;
    const { user, demo, visit } = await startApp({ as: 'customer', at: address });

    await user.click(await screen.findByRole('button', { name: 'Maldonado Trucking' }));
    await screen.findByRole('table', { name: 'Drivers of Maldonado Trucking' });
    expect(asked(demo).at(-1)).toMatchObject({
      groupBy: ['driver'],
      filters: { trucker: '1', customer: '1' },
    });

    await visit(`${BRANCH}/customers/1/monitor`);
    await visit(address);
    await screen.findByRole('table', { name: 'By Trucker' });
    expect(screen.getAllByRole('table')).toHaveLength(1);
  });
});

test('Daily Performance opens on yesterday, asks once, links each plan that was worked, and goes on with the days', async () => {
  const { demo, clock, user } = await startApp({ as: 'planner', at: `${BRANCH}/monitor/plans/by-date` });
  const table = await screen.findByRole('table', { name: 'Plans' });
  const yesterday = demo.db.calendar.day(-1);

  const worked = demo.db
    .where('job-production-plans', { 'start-on': yesterday, broker: demo.db.get('brokers', 1) })
    .filter((plan) => ['approved', 'complete'].includes(plan.text('status')))
    .map((plan) => `#${BRANCH}/customers/${plan.one('customer')?.id}/job-production-plans/${plan.id}`);
  const links = within(table).getAllByRole('link');

  expect(demo.db.all('job-production-plan-summaries').map((row) => row.get('start-on'))).toEqual([yesterday]);
  expect(links.map((link) => link.getAttribute('href'))).toEqual(expect.arrayContaining(worked));
  expect(links).toHaveLength(worked.length);

  const today = formatDay(demo.db.calendar.today, 'ddd, MMM D, YYYY');
  clock.advance(24 * 3_600_000);
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await screen.findByRole('button', { name: today });
});

test('a long table ends up with every row, so that its export is whole', async () => {
  const { demo } = await startApp({
    at: '/monitor/admin/shifts?startOn=2000-01-01&levels=date,driver,job_number',
  });
  const table = await screen.findByRole('table', { name: 'Shifts' });
  const values = demo.db.all('shift-summaries')[0]?.get('values') as unknown[];

  expect(values.length).toBeGreaterThan(100);
  await waitFor(() => expect(firstCells(table)).toHaveLength(values.length));
});

test('hidden private information covers a day’s materials too', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: `${BRANCH}/monitor/plans/by-date`,
    prepare({ db }) {
      for (const type of db.all('material-types')) type.set({ name: `Acme ${type.id}` });
    },
    provide: (app) => app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true),
  });
  const table = await screen.findByRole('table', { name: 'Plans' });

  expect(JSON.stringify(demo.db.all('job-production-plan-summaries')[0]?.get('values'))).toContain('Acme');
  expect(table.textContent).not.toContain('Acme');
});

test('profitability adds up to the same revenue by month, customer and trucker', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: `${BRANCH}/monitor/profitability` });
  const revenue = async () =>
    within(await screen.findByRole('table', { name: 'Profitability' }))
      .getByText('Total')
      .closest('tr')?.textContent;

  const byMonth = await revenue();
  expect(byMonth).toMatch(/\$[1-9]/);

  for (const groupBy of ['customer', 'trucker', 'job-number']) {
    await visit(`${BRANCH}/monitor/profitability?groupBy=${groupBy}`);
    await waitFor(() => expect(asked(demo).at(-1)?.groupBy).not.toContain('month'));
    await screen.findByRole('button', { name: groupBy === 'trucker' ? 'Trucker' : 'Customer' });
    expect(await revenue()).toBe(byMonth);
  }

  expect(asked(demo).at(-1)).toMatchObject({
    groupBy: ['customer', 'job_number'],
    filters: { broker: '1' },
  });
});

test('a burst of changes of the time card overview asks once for each summary, and the split alone for its own', async () => {
  const address = `${BRANCH}/monitor/time-cards`;
  const { demo, visit, networkIdle } = await startApp({ as: 'planner', at: `${BRANCH}/monitor` });

  await visit(`${address}?selectedSplitBy=trucker`);
  await visit(`${address}?selectedSplitBy=planner`);
  await screen.findByRole('table', { name: 'Time Cards by Planner' });
  await networkIdle();
  expect(asked(demo).map(({ groupBy }) => String(groupBy))).toEqual(['broker', 'planner']);

  await visit(address);
  await screen.findByRole('table', { name: 'Time Cards by Customer' });
  expect(asked(demo).map(({ groupBy }) => String(groupBy))).toEqual(['broker', 'planner', 'customer']);

  await visit(`${address}?businessUnit=1`);
  await waitFor(() => expect(asked(demo)).toHaveLength(5));
  for (const { filters } of asked(demo).slice(3))
    expect(filters).toEqual({ broker: '1', business_unit: '1', managed: true, expects_time_cards: true });
});

test('refused totals of the time card overview leave none of earlier days', async () => {
  const address = `${BRANCH}/monitor/time-cards`;
  const { demo, visit } = await startApp({ as: 'planner', at: address });
  const total = async () => (await screen.findByText('Total')).closest('tr')?.textContent;
  await waitFor(async () => expect(await total()).toMatch(/\d/));

  // The page requests the totals first, so this refuses them.
  demo.faults.add({ ...SHIFT_SUMMARIES, status: 422, detail: 'Too many days', times: 1 });
  await visit(`${address}?startOn=${demo.db.calendar.day(-3)}`);

  await screen.findByText(/Too many days/);
  expect(screen.queryByText('Total')).toBeNull();
});

test('the users of a branch show the name of their developer', async () => {
  await startApp({
    as: 'planner',
    at: `${BRANCH}/monitor/users`,
    prepare({ db }) {
      for (const developer of db.all('developers'))
        developer.set({ 'company-name': null, name: 'Harbor Authority' });
    },
  });

  const table = await screen.findByRole('table', { name: 'Memberships' });
  expect(within(table).getAllByText('Harbor Authority')).not.toHaveLength(0);
});

test('a firm that is a customer and a trucker has a row for each of the two', async () => {
  await startApp({
    at: '/monitor/admin/languages',
    prepare({ db }) {
      for (const type of ['customers', 'truckers']) db.get(type, 1).set({ 'company-name': 'Acme' });
      const language = db.add('languages', { name: 'Spanish' });

      for (const kind of ['customer', 'trucker']) {
        const user = db
          .all(`${kind}-memberships`)
          .find((row) => row.one('organization')?.id === '1')
          ?.one('user');
        db.add('user-languages', { language, user, 'is-default': true });
      }
    },
  });
  const table = await screen.findByRole('table', { name: 'By Organization' });
  const firms = within(table).getAllByRole('row', { name: /Acme/ });

  expect(new Set(firms.map((row) => row.querySelectorAll('td')[1]?.textContent))).toEqual(
    new Set(['Customer', 'Trucker']),
  );
});

test('an unknown grouping shows the whole as one row', async () => {
  const { demo } = await startApp({ as: 'planner', at: `${BRANCH}/monitor/profitability?groupBy=junk` });
  const table = await screen.findByRole('table', { name: 'Profitability' });

  expect(asked(demo)[0]?.groupBy).toEqual([]);
  expect(table.textContent).toMatch(/\$[1-9]/);
});

test('tons per contractor with nothing but an old end shows the one day a year ago', async () => {
  const at = `${BRANCH}/customers/1/monitor/plans/material-summary?endDate=2001-01-01`;
  const { demo } = await startApp({ as: 'planner', at });
  const yearAgo = addToDay(demo.db.calendar.today, { years: -1 });

  await waitFor(() =>
    expect(asked(demo, 'job-production-plan-summaries')[0]?.days).toEqual([yearAgo, yearAgo]),
  );
});

test('what has no driver cannot be opened', async () => {
  const { show } = await startPiece({ as: 'planner' });
  const comparison = new Comparison({ subject: 'driver', level: ['driver', 'trucker'], dimensions: [] });
  comparison.reportCards = [
    new ReportCard('Lee, Acme', 7, 1, [], ['Lee', 'Acme']),
    new ReportCard(', Acme', null, 1, [], ['', 'Acme']),
  ];
  show(
    <ReportCardTable title="Drivers" header={['Driver', 'Trucker']} {...{ comparison }} onOpen={vi.fn()} />,
  );

  expect(screen.getByRole('button', { name: 'Lee' })).toBeVisible();
  expect(screen.getByText('Not set').closest('button')).toBeNull();
});

test('a branch goes without the product’s name, and a month by its own', async () => {
  const { show } = await startPiece({ as: 'planner' });
  const comparison = new Comparison({ subject: 'Branch', level: ['broker', 'month'], dimensions: [] });
  comparison.reportCards = [new ReportCard('Ovan North, 5', 1, 1, [], ['Ovan North', '5'])];
  show(<ReportCardTable title="Branches" header={['Branch', 'Month']} comparison={comparison} />);

  expect(screen.getByRole('row', { name: /^North May/ })).toBeVisible();
});
