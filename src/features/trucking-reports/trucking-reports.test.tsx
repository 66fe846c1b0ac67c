import { DEMO_USERS } from '@demo/demo-users';
import { addHistory } from '@demo/domains/reports/add-history';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { describe, expect, test } from 'vitest';

const BRANCH = '/browse/branches/1';

describe('trucking report cards', () => {
  const CARDS = `${BRANCH}/monitor/trucking-report-cards`;

  test('a trucker’s card leads to its drivers’ and theirs to each day’s, with the period and the stockpiling kept', async () => {
    const { user, demo, router, networkIdle } = await startApp({
      as: 'planner',
      at: `${CARDS}?startDate=2000-01-01&excludeStockpiling=false`,
    });

    await user.click(await screen.findByRole('button', { name: 'Maldonado Trucking' }));
    await screen.findByRole('table', { name: 'By Driver' });
    await networkIdle();

    expect(router.current?.query).toMatchObject({ startDate: '2000-01-01', excludeStockpiling: 'false' });
    const [, ofDrivers] = demo.db.all('shift-summaries').map(({ stored }) => stored);
    expect(ofDrivers).toMatchObject({
      'start-on': '2000-01-01',
      'group-by': ['driver'],
      filters: { trucker: '1' },
    });

    await user.click(screen.getByRole('button', { name: 'Dale Kowalczyk' }));
    await screen.findByRole('table', { name: 'By Date' });
    expect(screen.queryByText('Admin')).toBeNull();
    expect(router.current?.query).toMatchObject({ startDate: '2000-01-01', excludeStockpiling: 'false' });
  });

  test('days without shifts keep the further comparisons, and a blank text does not bring stockpiling in', async () => {
    const { demo } = await startApp({
      as: 'planner',
      at: `${CARDS}?startDate=2000-01-01&endDate=2000-01-02&excludeStockpiling=`,
    });

    await screen.findByText('No shifts to grade');
    expect(screen.getByRole('switch', { name: 'By Month' })).toBeVisible();
    expect(demo.db.all('shift-summaries').map((row) => row.get('filters'))).toEqual([
      { broker: '1', is_stockpiling: 'false' },
    ]);
  });

  test('a driver’s name with a comma stays in the driver’s column', async () => {
    const { user } = await startApp({
      as: 'planner',
      at: CARDS,
      prepare({ db }) {
        for (const person of db.all('users')) person.set({ name: `Lee, ${person.id}` });
      },
    });

    await user.click(await screen.findByRole('switch', { name: 'By Driver' }));
    const table = await screen.findByRole('table', { name: 'By Driver' });
    const [driver, trucker] = [...table.querySelectorAll('tbody tr:first-child td')];

    expect(driver?.textContent).toMatch(/^Lee, \d+$/);
    expect(trucker?.textContent).not.toContain('Lee');
  });
});

test('one refused window of the GPS monitor leaves out its own figures only', async () => {
  const { demo, visit } = await startApp({ at: '/monitor' });
  demo.faults.add({ path: '/v1/shift-summaries', status: 422, detail: 'Too many days', times: 1 });

  await visit('/monitor/admin/gps-monitor');
  await screen.findByText(/Too many days/);
  expect(screen.getByRole('table', { name: 'Tracked Hours by Branch' })).toBeVisible();
});

test('the months of two years are told apart, the earlier ones first', async () => {
  await startApp({
    as: 'planner',
    at: `${BRANCH}/customers/1/monitor/trucking-analysis?refStartOn=2025-06-01&refEndOn=2026-06-09`,
    prepare: ({ db }) => addHistory(db),
  });
  const table = await screen.findByRole('table', { name: 'By Month' });
  const months = [...table.querySelectorAll('td:first-child')].map(({ textContent }) => textContent);

  expect(months.at(0)).toBe('June, 2025');
  expect(months).toContain('June, 2026');
});

test('only a customer’s managers see what its trucks cost', async () => {
  const { demo } = await startApp({
    as: 'customer',
    at: `${BRANCH}/customers/1/monitor/trucking-analysis`,
    prepare({ db }) {
      for (const membership of db.where('customer-memberships', { user: DEMO_USERS.customer.id }))
        membership.set({ kind: 'operations' });
    },
  });
  const table = await screen.findByRole('table', { name: 'By Material' });

  expect(within(table).getByRole('columnheader', { name: /Surplus Since/ })).toBeVisible();
  expect(demo.db.all('job-production-plan-summaries')).not.toHaveLength(0);
  expect(screen.queryAllByText(/Spend|Opportunity/)).toEqual([]);
});
