import { expect, test } from './harness/test';

test('a planner orders three releases, and the supplier redeems one by its token, each through a refusal', async ({
  page,
  visit,
  demo,
}) => {
  async function pick(select: string, option: string) {
    await page.getByRole('combobox', { name: select }).click();
    await page.getByRole('option', { name: option }).first().click();
  }

  await visit('/browse/branches/1/customers/1/material-purchase-orders/new', { as: 'planner' });
  await page.getByRole('combobox', { name: 'Material site' }).click();
  await page.keyboard.type('elgin');
  await page.getByRole('option', { name: 'Elgin Asphalt Plant' }).click();
  await pick('Material type', 'N50 Binder');
  await page.getByRole('combobox', { name: 'Unit of measure' }).click();
  await page.keyboard.type('Ton');
  await page.getByRole('option', { name: 'Ton', exact: true }).click();
  await page.getByLabel('Quantity').fill('1,060');
  await page.getByText('Approve the order').click();
  await page.getByText('Create releases').click();
  await page.getByText('Approve the releases').click();
  await page.getByLabel('Number of releases').fill('3');
  await page.getByLabel('Each release holds').fill('22');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByRole('list', { name: 'Releases' }).getByRole('listitem')).toHaveCount(3);

  // Refused releases leave the order saved, with the reason.
  await page.getByRole('link', { name: 'Edit' }).click();
  await page.getByText('Create releases').click();
  await page.getByLabel('Number of releases').fill('1');
  await page.getByLabel('Each release holds').fill('900');
  await page.getByLabel('Purchase order number').fill('PO-99');
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-purchase-order-releases',
    status: 422,
    detail: 'More than was ordered',
  });
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(page.getByText('More than was ordered')).toBeVisible();
  await expect(page.getByText('PO-99')).toBeVisible();
  await expect(page.getByRole('list', { name: 'Releases' }).getByRole('listitem')).toHaveCount(3);

  const token = demo.db.all('material-purchase-order-releases').at(-1)?.text('token') ?? '';
  await visit('/browse/branches/1/material-suppliers/1/material-purchase-orders', { as: 'supplier' });
  await page.getByRole('searchbox', { name: 'Token' }).fill(token.toLowerCase());
  await page.getByRole('button', { name: `Redeem ${token}` }).click();
  await page.getByLabel('Ticket number').fill('5512');
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-purchase-order-release-redemptions',
    status: 422,
    detail: 'The scale is closed',
    times: 1,
  });
  await page.getByRole('button', { name: 'Redeem', exact: true }).click();
  await expect(page.getByText('The scale is closed')).toBeVisible();
  await expect(page.getByLabel('Ticket number')).toHaveValue('5512');
  await page.getByRole('button', { name: 'Redeem', exact: true }).click();
  await expect(page.getByText('Ticket 5512')).toBeVisible();
});
