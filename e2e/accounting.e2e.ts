import { readFile } from 'node:fs/promises';
import { expect, test } from './harness/test';

test('a customer hands its invoices to accounting, a trucker follows its money, and a new price reaches an invoice', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  const confirm = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click();
  const C = '/browse/branches/1/customers/1';
  const parties = { buyer: db.get('customers', 1), seller: db.get('brokers', 1) };
  const cards = db.all('time-cards').filter((card) => card.one('customer')?.id === '1');
  db.add('broker-invoices', {
    ...parties,
    'time-cards': cards.slice(-1),
    'customer-batching-status': 'never_processed',
  });
  const [kept, skipped] = db.where('broker-invoices', parties);

  await visit(`${C}/invoices/create-batch`, { as: 'customer' });
  await page.getByRole('checkbox', { name: 'All 2' }).check();
  await page.getByRole('button', { name: 'Create Batch' }).dblclick();
  const table = page.getByRole('table', { name: 'Invoices' });
  const total = await table.locator('tfoot').innerText();
  expect(db.where('organization-invoices-batches', { organization: parties.buyer })).toHaveLength(2);

  await table
    .getByRole('row', { name: new RegExp(`#${skipped?.id}\\b`) })
    .getByRole('button', { name: 'Mark Skip Import' })
    .click();
  await confirm('Mark Skip Import');
  await expect(table.locator('tfoot')).not.toHaveText(total);
  await press('Make File');
  await expect(page.getByRole('list', { name: 'Files' })).toBeVisible();
  demo.finishWork();
  await press('Mark Processed');
  await confirm('Mark Processed');
  await page.getByRole('button', { name: 'Send to Accounting' }).click({ timeout: 20_000 });
  await expect(page.getByText('Export successful: 1 invoice')).toBeVisible();

  await visit(`${C}/invoice-batches`);
  await page.getByRole('combobox', { name: 'Invoice type' }).click();
  await page.getByRole('option', { name: 'Branch' }).click();
  await page.getByRole('combobox', { name: 'Kind of file' }).click();
  await page.getByRole('option', { name: 'Payables Import CSV' }).click();
  const [download] = await Promise.all([page.waitForEvent('download'), press('Download')]);
  expect(await readFile(await download.path(), 'utf8')).toContain(kept?.id);
  await visit(`${C}/invoices/create-batch`);
  await expect(page.getByRole('checkbox', { name: 'All 1' })).toBeVisible();

  await visit('/browse/branches/1/truckers/1/payments', { as: 'trucker' });
  await page.getByRole('list', { name: 'Payments' }).getByRole('link').first().click();
  await expect(page.getByRole('link', { name: /^Invoice #/ }).first()).toBeVisible();
  await visit('/browse/branches/1/truckers/1/payments/balance');
  await expect(page.getByText('Unpaid invoices')).toBeVisible({ timeout: 20_000 });

  const [invoice] = db.all('trucker-invoices');
  const tender = invoice?.one('time-cards.broker-tender');
  const before = invoice?.number('total-amount');
  for (const rate of db.all('rates')) rate.set({ 'price-per-unit': rate.number('price-per-unit') + 10 });
  await visit('/monitor/admin/quembras', { as: 'admin' });
  await page.getByLabel('Tender IDs').fill('12, x,');
  await page.keyboard.press('Enter');
  await expect(page.getByText(/Not invoiced tenders: "x"/)).toBeVisible();
  expect(db.all('tender-re-rates')).toEqual([]);
  await page.getByLabel('Tender IDs').fill(tender?.id ?? '');
  await page.keyboard.press('Enter');
  await press('Re-rate, Re-constrain Tender');
  await expect(page.getByText('The tender was re-rated and invoices were updated.')).toBeVisible();
  expect(invoice?.number('total-amount')).not.toBe(before);
});
