import { spawn } from '@core/tasks/spawn';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { act, screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { daysOf } from './daily-cost-filters';
import { loadDailyCost, planRowsOf } from './daily-cost-summary';

const CUSTOMER = '/browse/branches/1/customers/1/daily-cost-summary';

test.each([
  ['', '', ['2024-03-05', '2024-03-05']],
  ['2024-03-01', '', ['2024-03-01', '2024-03-01']],
  ['2024-03-01', '2024-03-04', ['2024-03-01', '2024-03-04']],
  ['2024-03-04', '2024-03-01', ['2024-03-04', '2024-03-04']],
  ['2024-02-31', 'junk', ['2024-03-05', '2024-03-05']],
])('the days "%s" and "%s" of an address', (startOn, endOn, days) => {
  expect(Object.values(daysOf({ startOn, endOn }, '2024-03-06'))).toEqual(days);
});

test("a customer's yesterday agrees with its time cards, also without the shifts that have none", async () => {
  const { demo, user, networkIdle } = await startApp({
    as: 'customer',
    at: CUSTOMER,
    prepare({ db }) {
      const card = db.all('time-cards').findLast((each) => each.one('customer')?.id === '1');
      card?.remove();
    },
  });
  const { db } = demo;
  const yesterday = db.calendar.day(-1);
  const cards = db
    .all('time-cards')
    .filter(
      (card) => card.one('customer')?.id === '1' && db.calendar.dayOf(card.text('start-at')) === yesterday,
    );
  const figure = (label: string) => screen.getByText(label, { selector: 'dt' }).nextSibling?.textContent;

  await waitFor(() => expect(figure('Shifts')).toBe(String(cards.length + 1)));
  const planner = cards[0]?.one('job-production-plan.planner')?.text('name') ?? '';
  expect(screen.getAllByText(new RegExp(`Planner ${planner}$`))).not.toHaveLength(0);
  expect(figure('Customer Amount')).toBe(
    formatCurrency(sumBy(cards, (card) => card.number('revenue-amount'))),
  );
  expect(screen.queryByText('Trucker Amount')).toBeNull();
  // The truck without a card has hauled as well, so it must not read as "0 loads, 0 tons".
  expect(screen.getAllByRole('row', { name: /[AP]M CDT - - - / })).toHaveLength(1);
  // A customer must not see what the branch pays, so the client must not request it either.
  expect(demo.requests.filter(({ address }) => address.includes('cost-amount'))).toEqual([]);

  await act(networkIdle);
  const askedCount = demo.requests.length;
  await pickOption(user, 'Shifts', 'With a time card');
  await waitFor(() => expect(figure('Shifts')).toBe(String(cards.length)));
  expect(demo.requests).toHaveLength(askedCount);
});

test("hours that are booked to another of the customer's cost codes show its name", async () => {
  await startApp({
    as: 'customer',
    at: CUSTOMER,
    prepare({ db }) {
      const code = db.add('cost-codes', { customer: 1, code: '77-100', 'is-active': true });
      for (const allocation of db.all('time-card-cost-code-allocations'))
        allocation.set({ details: [{ cost_code_id: Number(code.id), percentage: 1 }] });
    },
  });

  await screen.findAllByText('77-100');
});

test('a cost stands in for a revenue of 0, and the cost codes share it to the cent', async () => {
  const { store, demo } = await startServices({ as: 'planner' });
  const { db } = demo;
  const yesterday = db.calendar.day(-1);
  const [allocation] = db
    .all('time-card-cost-code-allocations')
    .filter((each) => db.calendar.dayOf(each.one('time-card')?.text('start-at') ?? '') === yesterday);
  const card = allocation?.one('time-card');
  const [codeId, otherId] = db.all('cost-codes').map(({ id }) => id);

  // An id as text or as a number is the same cost code.
  allocation?.set({
    details: [
      { cost_code_id: codeId, percentage: '0.25' },
      { cost_code_id: Number(codeId), percentage: 0.25 },
      { cost_code_id: otherId, percentage: 0.5 },
    ],
  });
  for (const [index, line] of card?.many('service-type-unit-of-measure-quantities').entries() ?? [])
    line.set({ 'amount-customer': 0, 'amount-broker': index === 0 ? 100.01 : 0 });

  const shifts = await spawn(store, () =>
    loadDailyCost(store, { startOn: yesterday, endOn: yesterday, broker: '1', customer: undefined }),
  );
  const own = shifts.filter(({ timeCardId }) => timeCardId === card?.id);

  expect(planRowsOf(own)).toMatchObject([
    {
      costCodeRows: [
        { id: codeId, subtotal: 50.01, hours: 0.5 * (card?.number('total-hours') ?? 0) },
        { id: otherId, subtotal: 50 },
      ],
    },
  ]);
});
