import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

const BRANCH = '/browse/branches/1';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

async function choose(page: Page, name: string, option: string | RegExp): Promise<void> {
  await page.getByRole('combobox', { name, exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
}

test('a planner adds three machines, lends one to a customer, and rents another', async ({ page, visit }) => {
  await visit(`${BRANCH}/equipments/new`, { as: 'planner' });
  await field(page, 'Nickname').fill('<i>Broom</i>');
  await field(page, 'External ID').fill('E-1, E-2, E-3');
  await choose(page, 'Classification', 'Roller');
  await field(page, 'Weight').fill('heavy');
  await button(page, 'Create').click();
  await expect(page.getByText(/^Enter a number/).first()).toBeVisible();
  await field(page, 'Weight').fill('24000');
  await button(page, 'Create').click();
  await expect(page.getByRole('heading', { name: '<i>Broom</i>' })).toBeVisible();
  await expect(page.getByRole('navigation', { name: 'Equipment' })).toContainText('E-3');

  await button(page, 'Hand to Customer').click();
  await choose(page, 'Customer', 'Tri-Cities Paving');
  await button(page, 'Change Ownership').click();
  await button(page, 'Hoist to Branch').click();
  await expect(page.getByText('Hoisted to the branch.')).toBeVisible();

  await visit(`${BRANCH}/equipment-suppliers`);
  await button(page, 'New Supplier').click();
  await page.getByRole('dialog').getByRole('textbox').fill('Kane County Rentals');
  await button(page, 'Create').click();
  await expect(page.getByText('Kane County Rentals').first()).toBeVisible();

  await visit(`${BRANCH}/equipment-rentals/new`);
  await choose(page, 'Equipment', /E-2/);
  await choose(page, 'Supplier', 'Kane County Rentals');
  await field(page, 'Approximate cost per day').fill('a lot');
  await page.getByLabel(/^Planned end/).fill('2040-12-01');
  await button(page, 'Create').click();
  await expect(page.getByText(/^Enter a number/).first()).toBeVisible();
  await field(page, 'Approximate cost per day').fill('400');
  await button(page, 'Create').click();
  // The form has a status too.
  await expect(page.getByRole('heading', { name: /Broom/ })).toBeVisible();
  await choose(page, 'Status', 'Active');

  await visit(`${BRANCH}/equipment-rentals`);
  await expect(page.getByRole('list', { name: 'Rentals' })).toContainText('<i>Broom</i>');
  await choose(page, 'Add a team member', 'Omar Whitlock');
  await expect(page.getByRole('list', { name: 'Rental team' })).toContainText('Omar Whitlock');
});

test('a place out of range is refused, and a failed attachment leaves its move saved', async ({
  page,
  visit,
  demo,
}) => {
  const board = `${BRANCH}/equipment-movement-requirements`;
  await visit(`${board}/locations`, { as: 'planner' });
  await button(page, 'New Location').click();
  await field(page, 'Name').fill('<b>North</b> Lot');
  await field(page, 'Latitude').fill('141.9');
  await field(page, 'Longitude').fill('-88.3');
  await button(page, 'Create').click();
  await expect(page.getByText(/less than or equal to 90/).first()).toBeVisible();
  await field(page, 'Latitude').fill('41.9');
  await button(page, 'Create').click();
  await expect(page.getByRole('list', { name: 'Locations' })).toContainText('<b>North</b> Lot');
  await expect(page.getByRole('button', { name: '<b>North</b> Lot' }).first()).toBeVisible();

  demo.faults.add({ method: 'POST', path: '/v1/file-attachments', status: 422 });
  await visit(board);
  await button(page, 'New Move').first().click();
  await page.getByRole('dialog').getByRole('combobox', { name: 'Equipment' }).click();
  await page.keyboard.type('PV-103');
  await page.getByRole('option', { name: /PV-103/ }).click();
  await page.keyboard.press('Escape');
  for (const [end, place] of [
    ['Pick up at', 'Main Yard'],
    ['Drop at', '<b>North</b> Lot'],
  ] as const) {
    await page.getByRole('combobox', { name: end }).click();
    await page.keyboard.type(place);
    await page.getByRole('option', { name: place }).click();
  }
  await page
    .getByRole('dialog')
    .locator('input[type=file]')
    .setInputFiles({ name: 'permit.png', mimeType: 'image/png', buffer: Buffer.from('x') });
  await button(page, 'Create').click();

  await expect(page.getByText(/permit\.png/).first()).toBeVisible();
  await expect(page.getByText('Main Yard to <b>North</b> Lot')).toBeVisible();
});
