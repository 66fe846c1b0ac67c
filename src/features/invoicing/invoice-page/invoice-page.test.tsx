import { processBatch } from '@demo/domains/invoices/batches';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { Clock } from '@platform/clock/clock';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { costCodeSubtotals } from './cost-code-subtotals';
import { InvoicePayments } from './invoice-payments';

const share = (cost_code_id: number | null, percentage: number) => ({ cost_code_id, percentage });

test.each([
  ['no allocation', null, [[null, 100]]],
  ['an empty allocation', [], [[null, 100]]],
  [
    'two codes',
    [share(1, 0.25), share(2, 0.75)],
    [
      ['2', 75],
      ['1', 25],
    ],
  ],
  ['a code named twice', [share(1, 0.25), share(1, 0.5)], [['1', 75]]],
  [
    'details without a code',
    [share(1, 0.25), share(null, 0.5), share(null, 0.25)],
    [
      [null, 75],
      ['1', 25],
    ],
  ],
])('a card with %s is split into the right subtotals', (_, details, expected) => {
  const rows = costCodeSubtotals([
    { jobNumber: null, amount: 100, quantities: [{ unit: 'hr', quantity: 100 }], details },
  ]);

  expect(rows.map((row) => [row.costCodeId, row.amount])).toEqual(expected);
  expect(rows.map((row) => [row.costCodeId, row.quantities.get('hr')])).toEqual(expected);
});

test('to the cent, subtotals add up to what was billed', () => {
  const details = [share(1, 0.5), share(2, 0.5)];
  const rows = costCodeSubtotals([{ jobNumber: null, amount: 100.01, quantities: [], details }]);

  expect(rows.map(({ amount }) => amount)).toEqual([50.01, 50]);
});

test.each([
  ['broker-invoices', '/browse/branches/1/invoices/customers'],
  ['trucker-invoices', '/browse/branches/1/invoices/truckers'],
])(
  'the lines and the subtotals of %s add up to the total, with the cards in the order of their numbers',
  async (type, list) => {
    const { app, demo, visit } = await startApp({ as: 'planner' });
    // The reader's device is in a zone where it is already the next day.
    Object.assign(app.use(Clock), { timeZoneId: 'Pacific/Auckland' });
    const [invoice] = demo.db.all(type);
    const cards = demo.db.all('time-cards').filter(({ id }) => ['9', '10', '2'].includes(id));
    for (const allocation of cards.flatMap((card) => card.many('time-card-cost-code-allocation')))
      allocation.remove();
    // A credit is not listed at first, but counts.
    cards
      .map((card) => card.many('service-type-unit-of-measure-quantities'))
      .find((lines) => lines.length > 1)
      ?.at(-1)
      ?.set({ 'amount-customer': -5, 'amount-broker': -5 });
    invoice?.set({ 'time-cards': cards, notes: '<b>PO 12 and 345</b>' });
    await visit(`${list}/${invoice?.id}`);

    const lines = await screen.findByRole('table', { name: 'Line Items' });
    const total = formatCurrency(invoice?.number('total-amount'));

    expect([
      ...new Set(
        within(lines)
          .getAllByText(/^#\d+$/)
          .map((cell) => cell.textContent),
      ),
    ]).toEqual(['#2', '#9', '#10']);
    for (const card of cards)
      expect(within(lines).getAllByText(`#${card.id}`)[0]?.closest('tr')?.textContent).toContain(
        formatDay(demo.db.calendar.dayOf(card.text('start-at')), 'l'),
      );
    for (const table of [lines, screen.getByRole('table', { name: 'Cost Code Subtotals' })])
      expect(table.querySelector('tfoot')?.textContent).toContain(total);
    screen.getByText('12, 345');
    screen.getByText('<b>PO 12 and 345</b>');
  },
);

test('an invoice that was paid since the last visit has nothing left to pay', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const [invoice] = demo.db.where('trucker-invoices', { seller: 'Trucker|1' });
  for (const payment of demo.db.where('trucker-invoice-payments', { trucker: 1 })) payment.remove();
  const amount = invoice?.number('total-amount');
  const remainingDue = async () => (await screen.findByText('Remaining due')).parentElement;

  await visit(`/browse/branches/1/invoices/truckers/${invoice?.id}`);
  expect(await remainingDue()).toHaveTextContent(formatCurrency(amount));

  demo.db.add('trucker-invoice-payments', {
    trucker: 1,
    'line-items': [{ type: 'trucker-invoices', 'quickbooks-id': invoice?.text('quickbooks-id'), amount }],
  });
  await visit('/browse');
  await visit(`/browse/branches/1/invoices/truckers/${invoice?.id}`);
  expect(await remainingDue()).toHaveTextContent('$0.00');
});

test('another invoice never shows the payments of the one before', async () => {
  const { demo, store, show } = await startPiece({ as: 'planner' });
  const [paid, open] = demo.db.where('trucker-invoices', { seller: 'Trucker|1' });
  for (const payment of demo.db.where('trucker-invoice-payments', { trucker: 1 })) payment.remove();
  demo.db.add('trucker-invoice-payments', {
    trucker: 1,
    'line-items': [{ type: 'trucker-invoices', 'quickbooks-id': paid?.text('quickbooks-id'), amount: 12.34 }],
  });
  const invoices = await Promise.all(
    [paid, open].map((row) => store.find('trucker-invoice', row?.id ?? '', { include: 'seller' })),
  );
  const [first, second] = invoices.map((invoice) => <InvoicePayments key="page" invoice={invoice} />);

  const { rerender } = show(first);
  await screen.findByText('$12.34');
  rerender(second);
  expect(screen.queryByText('$12.34')).toBeNull();
  await screen.findByText('Remaining due');
});

test('the time cards of the detailed view name their drivers, and can be reversed', async () => {
  const { demo, visit, user } = await startApp({ as: 'planner' });
  const [invoice] = demo.db.all('trucker-invoices');
  const cards = ['2', '9', '10'].map((id) => demo.db.get('time-cards', id));
  invoice?.set({ 'time-cards': cards });
  await visit(`/browse/branches/1/invoices/truckers/${invoice?.id}?selectedInvoiceView=detailed`);
  const listed = () => screen.getAllByText(/^Time card #/).map((title) => title.textContent);

  const reversed = await screen.findByRole('checkbox', { name: 'Last card first' });
  const titles = cards.map(
    (card) => `Time card #${card.id} · 6/9/2026 · ${card.one('driver')?.text('name')}`,
  );
  expect(listed()).toEqual(titles);
  await user.click(reversed);
  expect(listed()).toEqual(titles.toReversed());
});

test.each([
  ['', false],
  [' and its batch was processed elsewhere', true],
])(
  'marking an invoice processed again after a refusal%s makes no second batch',
  async (_, isDoneElsewhere) => {
    const { demo, visit, user } = await startApp({ as: 'planner' });
    const [invoice] = demo.db.where('broker-invoices', { seller: demo.db.get('brokers', 1) });
    demo.faults.add({
      method: 'POST',
      path: '/v1/organization-invoices-batch-processes',
      status: 422,
      detail: 'Closed period',
      times: 1,
    });
    await visit(`/browse/branches/1/invoices/${invoice?.id}`);

    await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));
    const dialog = within(await screen.findByRole('dialog'));
    await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
    await dialog.findByText(/Closed period/);

    // Printing takes the card off the page for a while.
    await user.click(dialog.getByRole('button', { name: 'Cancel' }));
    await user.click(screen.getByRole('button', { name: 'Print' }));
    await user.click(await screen.findByRole('button', { name: 'Leave print view' }));
    const batch = demo.db.all('organization-invoices-batches').at(-1);
    if (batch && isDoneElsewhere) processBatch(batch.set({ status: 'processed' }));
    await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));
    await user.click(
      within(await screen.findByRole('dialog')).getByRole('button', { name: 'Mark Processed' }),
    );

    await screen.findByRole('link', { name: /^Batch #/ });
    expect(demo.db.where('organization-invoices-batch-invoices', { invoice })).toHaveLength(1);
    expect(invoice?.text('broker-batching-status')).toBe('processed');
  },
);

test('an invoice is marked processed although its page is left while its batch is made', async () => {
  const { demo, visit, user } = await startApp({ as: 'planner' });
  const [invoice] = demo.db.where('broker-invoices', { seller: demo.db.get('brokers', 1) });
  const batching = { method: 'POST', path: '/v1/organization-invoices-batches' };

  await visit(`/browse/branches/1/invoices/${invoice?.id}`);
  await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));
  const release = demo.faults.hold(batching);
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Mark Processed' }));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain(batching.path));
  await visit('/browse/branches/1/invoices');
  release();

  await waitFor(() => expect(invoice?.text('broker-batching-status')).toBe('processed'));
});

test.each([
  ['customers/1/', 'customers'],
  ['', 'brokers'],
])('whoever marks or batches invoices under "%s" reads for whose accounting', async (path, type) => {
  const { demo, visit, user } = await startApp({ as: 'planner' });
  const [invoice] = demo.db.where('broker-invoices', { buyer: demo.db.get('customers', 1) });
  await visit(`/browse/branches/1/${path}invoices/${invoice?.id}`);
  await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));

  const owner = demo.db.get(type, 1).text('company-name');
  expect(await screen.findByRole('dialog')).toHaveTextContent(`in the accounting of ${owner}`);

  await visit(`/browse/branches/1/${path}invoices/create-batch`);
  await screen.findByText(`Choose the invoices to hand to the accounting of ${owner} together`);
});
