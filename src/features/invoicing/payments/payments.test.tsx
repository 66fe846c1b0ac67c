import type { Row } from '@demo/database/row';
import { formatCurrency } from '@lib/numbers/format-number';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

const paying = (invoice: Row, amount: number) => ({
  type: 'trucker-invoices',
  'quickbooks-id': invoice.text('quickbooks-id'),
  amount,
});

test('the balance holds the rest of an invoice that was paid in part, less what was paid for a voided one', async () => {
  const { demo, user, visit } = await startApp({ as: 'admin', at: '/browse' });
  const { db } = demo;
  const [part, paid, ...others] = db.where('trucker-invoices', { seller: 'Trucker|1' });
  assert(part && paid);
  for (const row of [...others, ...db.where('trucker-invoice-payments', { trucker: 1 })]) row.remove();
  const total = part.number('total-amount');
  db.add('trucker-invoice-payments', {
    trucker: 1,
    'line-items': [paying(part, total - 12.34), paying(paid, paid.number('total-amount'))],
  });
  const foreign = db.add('trucker-invoices', {
    buyer: 'Broker|2',
    seller: 'Trucker|2',
    'quickbooks-id': part.text('quickbooks-id'),
    'total-amount': 2 * total,
  });
  const voided = db.add('trucker-invoices', {
    buyer: 'Broker|1',
    seller: 'Trucker|1',
    status: 'voided',
    'quickbooks-id': '1',
  });
  db.add('trucker-invoice-payments', { trucker: 1, 'line-items': [paying(voided, 100)] });
  const line = db.add('service-type-unit-of-measure-quantities', { 'amount-broker': -10 });
  const credit = db.add('trucker-invoices', {
    buyer: 'Broker|1',
    seller: 'Trucker|1',
    'time-cards': [db.add('time-cards', { 'service-type-unit-of-measure-quantities': [line] })],
  });

  await visit('/browse/branches/1/truckers/1/payments');
  const [payment] = within(await screen.findByRole('list', { name: 'Payments' })).getAllByRole('link');
  await user.click(payment ?? document.body);
  await screen.findByRole('link', { name: `Invoice #${part.id}` });

  await visit('/browse/branches/1/truckers/1/payments/balance');
  await screen.findByText('Loading past payments.');
  const unpaid = within(await screen.findByRole('list', { name: 'Unpaid Invoices' }, { timeout: 30_000 }));

  unpaid.getByText(`Invoice #${credit.id}`);
  unpaid.getByText(`Rest of ${formatCurrency(total)}`);
  unpaid.getByText('$12.34');
  unpaid.getByText('-$100.00');
  unpaid.getByText('Paid too much');
  screen.getByText('-$97.66');
  expect(unpaid.queryByText(`Invoice #${paid.id}`)).toBeNull();
  expect(unpaid.queryByText(`Invoice #${foreign.id}`)).toBeNull();
});
