import { expect, test } from './harness/test';

test('a planner adds an action item, and after a reload finds it in the list and among their own', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches/1/management/action-items/new', { as: 'planner' });
  await page.getByRole('textbox', { name: 'Title' }).fill('Order more cones');
  await page
    .getByRole('textbox', { name: 'Description' })
    .fill('<img src=x onerror="document.title=1">Forty of them');
  await page.getByLabel('Responsible Person').click();
  await page.getByRole('option', { name: 'Paula Okafor' }).click();
  await page.getByRole('button', { name: 'Save' }).click();

  await expect(page.getByRole('heading', { name: 'Order more cones' })).toBeVisible();
  await expect(page.locator('[onerror]')).toHaveCount(0);

  await page.goto('/#/browse/branches/1/management/action-items');
  await page.reload();
  await expect(page.getByRole('link', { name: 'Order more cones' })).toBeVisible();

  await page.goto('/#/browse/users/me/action-items');
  await page.getByRole('tab', { name: 'Responsible For' }).click();
  await expect(page.getByRole('list', { name: 'Responsible For' })).toContainText('Order more cones');
});

test('a planner reports a safety incident on a plan, with a photo', async ({ page, visit, demo }) => {
  await visit('/browse/branches/1/customers/1/job-production-plans/1/incidents', { as: 'planner' });
  await page.getByRole('button', { name: 'Report Incident' }).click();

  const dialog = page.getByRole('dialog', { name: 'Report Incident' });
  await dialog.getByRole('textbox', { name: 'What happened' }).fill('A car entered the closed lane');
  await dialog.getByLabel('Type').first().click();
  await page.getByRole('option', { name: 'Safety' }).click();
  await expect(dialog.getByText('Severity')).toBeVisible();
  await dialog
    .locator('input[type=file]')
    .setInputFiles({ name: 'lane.png', mimeType: 'image/png', buffer: Buffer.from('x') });
  await dialog.getByRole('button', { name: 'Save' }).click();

  await expect(page.getByRole('list', { name: 'Incidents' })).toContainText('A car entered the closed lane');
  const [saved] = demo.db.where('safety-incidents', { description: 'A car entered the closed lane' });
  expect(saved?.many('file-attachments')).toHaveLength(1);
});
