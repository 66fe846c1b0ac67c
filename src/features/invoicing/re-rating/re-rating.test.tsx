import { formatCurrency } from '@lib/numbers/format-number';
import { screen } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('only invoiced tenders are re-rated, and those of their invoices that stand follow the new price', async () => {
  const { app, demo, user } = await startApp({ at: '/monitor/admin/quembras' });
  const [invoice] = demo.db.all('trucker-invoices');
  const tender = invoice?.one('time-cards.broker-tender');
  const before = invoice?.number('total-amount');
  const voided = demo.db.add('trucker-invoices', {
    buyer: invoice?.one('buyer'),
    seller: invoice?.one('seller'),
    'time-cards': invoice?.many('time-cards'),
    status: 'voided',
  });
  const input = await screen.findByLabelText('Tender IDs');

  await user.type(input, `${tender?.id} x, 999999,{Enter}`);
  await screen.findByText('Not invoiced tenders: "x", "999999"');
  expect(screen.queryByRole('button', { name: /Re-rate/ })).toBeNull();

  for (const rate of demo.db.all('rates')) rate.set({ 'price-per-unit': rate.number('price-per-unit') + 10 });
  await user.clear(input);
  await user.type(input, `${tender?.id}{Enter}`);
  await screen.findByText(formatCurrency(before));

  // The error of a refusal must not stay when other tenders are looked up.
  demo.faults.add({ method: 'POST', path: '/v1/tender-re-rates', status: 422, detail: 'Locked', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Re-rate, Re-constrain Tender' }));
  await screen.findByText(/Locked/);
  await user.clear(input);
  await user.type(input, `${tender?.id}{Enter}`);
  await screen.findByText(formatCurrency(before));
  expect(screen.queryByText(/Locked/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Re-rate, Re-constrain Tender' }));

  await screen.findAllByText('Revised');
  expect(invoice?.number('total-amount')).not.toBe(before);
  screen.getByText(formatCurrency(invoice?.number('total-amount')));
  expect(voided.text('status')).toBe('voided');
  expect(flashTexts(app)).toContain('The tender was re-rated and invoices were updated.');
});
