import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const CARDS = '/browse/branches/1/monitor/trucking-report-cards';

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

test("a customer's manager opens the cards of the truckers that work with the customer, and of no others", async () => {
  await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/monitor/trucker-management/trucking-report-cards',
  });

  await screen.findByRole('button', { name: 'Maldonado Trucking' });
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Ironwood Cartage' })).toBeNull());
  expect(screen.getByText('Ironwood Cartage')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Maldonado Trucking' })).toBeVisible();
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

test('a branch’s grades can be narrowed to one driver, by month too', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: CARDS });
  await screen.findByRole('table', { name: 'By Trucker' });
  await user.click(screen.getByRole('switch', { name: 'By Month' }));

  const [driver] = demo.db.all('users').filter((each) => each.text('name') === 'Dale Kowalczyk');
  const picker = screen.getByRole('combobox', { name: /Driver/ });
  await user.click(picker);
  await user.keyboard('Dale Kow');
  await user.click(await screen.findByRole('option', { name: /Dale Kowalczyk/ }));
  await networkIdle();

  const asked = demo.db.all('shift-summaries').map(({ stored }) => stored);
  for (const level of ['trucker', 'month'])
    expect(asked.findLast((each) => String(each['group-by']) === level)?.filters).toMatchObject({
      broker: '1',
      driver: driver?.id,
    });
});
