import { formatCurrency } from '@lib/numbers/format-number';
import { expect, test } from './harness/test';

test('a planner generates an invoice and finds it, and a trucker prints one without the frame', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const [card] = db
    .where('time-cards', { status: 'approved' })
    .filter((each) => each.many('invoices').length > 0);
  const runs = db.all('invoice-generations').length;

  for (const each of card?.many('invoices') ?? []) each.set({ 'time-cards': [] });
  card?.one('time-card-cost-code-allocation')?.remove();
  db.add('time-card-cost-code-allocations', {
    'time-card': card,
    details: db
      .all('cost-codes')
      .slice(0, 2)
      .map(({ id }, index) => ({ cost_code_id: Number(id), percentage: [0.25, 0.75][index] })),
  });

  await visit('/browse/branches/1/invoices/generation', { as: 'planner' });
  await page.getByRole('button', { name: 'Generate Invoices' }).dblclick();
  await expect(page.getByText('Processing')).toBeVisible();
  demo.finishWork();
  await expect(page.getByText('Invoices were successfully generated.')).toBeVisible();
  expect(db.all('invoice-generations')).toHaveLength(runs + 1);

  const billed = card?.many('invoices').find((each) => each.is('broker-invoices'));
  billed?.set({ notes: '<img src="x" alt="PO 7">' });
  await visit('/browse/branches/1/invoices/customers');
  await page.getByRole('searchbox', { name: 'Invoice number' }).fill(billed?.id ?? '');
  await expect(page.getByRole('list', { name: 'Invoices' }).getByRole('link')).toHaveCount(1);
  await page.getByRole('link', { name: `Invoice #${billed?.id}` }).click();
  for (const name of ['Line Items', 'Cost Code Subtotals'])
    await expect(page.getByRole('table', { name }).locator('tfoot')).toContainText(
      formatCurrency(billed?.number('total-amount')),
    );
  await expect(page.getByText('<img src="x" alt="PO 7">')).toBeVisible();

  const invoice = db
    .where('trucker-invoices', { seller: db.get('truckers', 1) })
    .find((each) => each.many('time-cards').length > 0);
  invoice?.set({ 'time-cards': invoice.many('time-cards').slice(0, 1) });
  await visit(`/browse/branches/1/truckers/1/invoices/${invoice?.id}`, { as: 'trucker' });
  await page.evaluate(() => (window.print = () => (document.body.dataset.printed = 'yes')));

  for (const [view, text] of [
    ['Compact', 'Quantity'],
    ['Detailed', 'Worked'],
  ] as const) {
    await page.getByText(view, { exact: true }).click();
    await page.getByRole('button', { name: 'Print', exact: true }).click();
    await expect(page.locator('body[data-printed]')).toBeAttached({ timeout: 15_000 });

    await page.emulateMedia({ media: 'print' });
    await expect(page.getByText(text, { exact: true })).toBeVisible();
    await expect(page.locator('#title-bar')).toBeHidden();
    await expect(page.getByRole('link', { name: 'Payments' })).toBeHidden();

    await page.emulateMedia({ media: 'screen' });
    await page.evaluate(() => delete document.body.dataset.printed);
    await page.getByRole('button', { name: 'Leave print view' }).click();
  }
});
