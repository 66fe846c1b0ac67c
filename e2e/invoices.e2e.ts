import { expect, test } from './harness/test';

test('a trucker prints an invoice in both views, without the frame', async ({ page, visit, demo }) => {
  const [invoice] = demo.db.where('trucker-invoices', { seller: demo.db.get('truckers', 1) });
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
