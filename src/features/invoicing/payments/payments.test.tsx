import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a payment names its invoice, which the balance then leaves out', { timeout: 40_000 }, async () => {
  const { demo, user, visit } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/payments',
  });
  const parties = { buyer: demo.db.get('brokers', 1), seller: demo.db.get('truckers', 1) };
  const [paid] = demo.db.where('trucker-invoices', parties);
  const open = demo.db.add('trucker-invoices', parties);

  await user.click(within(await screen.findByRole('list', { name: 'Payments' })).getByRole('link'));
  await screen.findByRole('link', { name: `Invoice #${paid?.id}` });

  await visit('/browse/branches/1/truckers/1/payments/balance');
  await screen.findByText('Loading past payments.');
  const unpaid = within(await screen.findByRole('list', { name: 'Unpaid Invoices' }, { timeout: 30_000 }));

  unpaid.getByText(`Invoice #${open.id}`);
  expect(unpaid.queryByText(`Invoice #${paid?.id}`)).toBeNull();
});
