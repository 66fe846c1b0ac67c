import { AppContext } from '@core/services/use-service';
import { formatCurrency } from '@lib/numbers/format-number';
import { SessionUser } from '@session/user/session-user';
import { cleanup, render, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { FinancialCalculations } from './financial-calculations';
import { SORT_STUOMQS, calculateRevenue } from './quantity-lines';

test.each([
  ['planner', true, true],
  ['trucker', false, true],
  ['driver', false, false],
] as const)(
  "the %s sees the customer's side: %s, and the trucker's: %s",
  async (as, seesCustomer, seesTrucker) => {
    const { app, store, demo } = await startApp({ as, at: '/browse/branches/1/truckers/1' });
    const id = demo.db.all('time-cards').find((card) => card.one('trucker')?.id === '1')?.id ?? '';
    const card = await store.find('time-card', id);

    await waitFor(() =>
      expect(app.use(SessionUser).isMemberOfTrucker || app.use(SessionUser).isMemberOfBranch).toBe(true),
    );
    cleanup();
    render(
      <AppContext value={app}>
        <FinancialCalculations timeCards={[card]} routePerspective="trucker" />
      </AppContext>,
    );
    await screen.findAllByRole('table');

    expect(screen.queryAllByText(/Billed to the customer/).length > 0).toBe(seesCustomer);
    expect(screen.queryAllByText(/Paid to the trucker/).length > 0).toBe(seesTrucker);
    expect(screen.queryAllByText(/\$/).length > 0).toBe(seesTrucker);
  },
);

test('a missing rate leads the branch to the agreements of the side that lacks it', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  const [line] = demo.db.where('service-type-unit-of-measure-quantities', {
    'rate-status-broker': 'missing',
  });
  const card = line?.one('quantifies');
  const [customer, trucker] = [
    `customers/${card?.one('customer')?.id}`,
    `truckers/${card?.one('trucker')?.id}`,
  ];

  const shift = card?.one('tender-job-schedule-shift')?.id;
  await visit(`/browse/branches/1/${trucker}/shifts/${shift}/time-cards/${card?.id}`);

  for (const [side, company] of [
    [/Billed to the customer/, customer],
    [/Paid to the trucker/, trucker],
  ] as const) {
    const table = within(await screen.findByRole('table', { name: side }));
    const link = table.getByRole('link', { name: 'Rate Agreements' });
    expect(link).toHaveAttribute('href', `#/browse/branches/1/${company}/rate-agreements`);
  }
});

test("what the trucker is paid for a shortfall lessens the branch's revenue from the card", async () => {
  const { show, demo, store, app } = await startPiece();
  const row = demo.db
    .all('time-cards')
    .find((card) => card.number('broker-amount') > 0 && card.number('customer-amount') > 0);
  demo.db.add('service-type-unit-of-measure-quantities', {
    quantifies: row,
    'service-type-unit-of-measure': demo.db.where('service-type-unit-of-measures', {
      name: 'Shortfall Broker Amount',
    })[0],
    quantity: 5000,
    'amount-broker': 5000,
  });
  await waitFor(() => expect(app.use(SessionUser).isAdmin).toBe(true));

  show(
    <FinancialCalculations
      timeCards={[await store.find('time-card', row?.id ?? '')]}
      routePerspective="customer"
    />,
  );
  const table = await screen.findByRole('table', { name: /Billed to the customer/ });
  const revenue = (row?.number('customer-amount') ?? 0) - (row?.number('broker-amount') ?? 0);

  await waitFor(() =>
    expect(table.querySelector('tfoot tr')?.lastElementChild?.textContent).toBe(formatCurrency(revenue)),
  );
});

test('a host can leave out the empty lines, or all lines but their totals', async () => {
  const { show, demo, store, app } = await startPiece();
  const row = demo.db.all('time-cards').find((card) => card.number('customer-amount') > 0);
  demo.db.add('service-type-unit-of-measure-quantities', {
    quantifies: row,
    'service-type-unit-of-measure': demo.db
      .all('service-type-unit-of-measures')
      .find((unit) => !unit.text('name').includes('Shortfall')),
    quantity: 0,
  });
  const timeCards = [await store.find('time-card', row?.id ?? '')];
  await waitFor(() => expect(app.use(SessionUser).isAdmin).toBe(true));
  const props = { timeCards, routePerspective: 'customer' } as const;

  const { rerender } = show(<FinancialCalculations {...props} />);
  await screen.findByRole('table', { name: /Billed to the customer/ });
  const whole = screen.getAllByRole('row').length;

  rerender(<FinancialCalculations {...props} shouldProcessEmptyStuomqs={false} />);
  // The line is missing on both sides.
  expect(screen.getAllByRole('row')).toHaveLength(whole - 2);

  rerender(<FinancialCalculations {...props} shouldProcessLineItems={false} />);
  expect(screen.queryByRole('table')).toBeNull();
  expect(screen.getAllByText('Amount')[0]?.parentElement).toHaveTextContent(
    formatCurrency(row?.number('customer-amount')),
  );
});

test('hours and travel lead the lines, and a shortfall ends them even when it is in hours', () => {
  const line = (label: string, ...flags: string[]) => ({
    label,
    isShortfall: flags.includes('shortfall'),
    isTransportationHour: flags.includes('hour'),
    isTravelBeforeHour: flags.includes('before'),
    isTravelDuringHour: false,
    isTravelAfterHour: flags.includes('after'),
  });
  const lines = [
    line('A', 'shortfall', 'hour'),
    line('C'),
    line('B'),
    line('X', 'after'),
    line('Y', 'before'),
    line('Z', 'hour'),
  ];

  expect(
    SORT_STUOMQS(lines)
      .map(({ label }) => label)
      .join(''),
  ).toBe('ZYXBCA');
});

test.each([
  [false, false, 12],
  [false, true, 30],
  [true, false, 112],
])('revenue when cost plus is %s and shortfall is %s', (isCostPlus, isShortfall, revenue) => {
  const line = { isShortfall, amountBroker: 100, amountCustomer: 130, calculatedAmountCustomer: 112 };

  expect(calculateRevenue(line, { isManagementService: isCostPlus, isCustomerCostPlus: isCostPlus })).toBe(
    revenue,
  );
});
