import { expect, test } from '../harness/test';

test('an equipment classification moves in the tree, but never beneath itself', async ({ page, visit }) => {
  const main = page.getByRole('main');
  const parent = main.getByRole('combobox', { name: 'Parent' });

  await visit('/browse/admin/equipment-classifications', { as: 'admin' });
  await main.getByRole('button', { name: 'More actions for Paving' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();

  await parent.click();
  await expect(page.getByRole('option', { name: 'Support' })).toBeVisible();
  await expect(page.getByRole('option', { name: /Paving|Paver/ })).toHaveCount(0);

  // Leaving without saving takes the new parent off again.
  await page.getByRole('option', { name: 'Support' }).click();
  await page.getByRole('link', { name: 'Paving', exact: true }).click();
  await page.getByRole('button', { name: 'Discard' }).click();
  await expect(main.getByRole('link', { name: 'Paver' })).toBeVisible();
  await expect(main.getByRole('link', { name: 'Support' })).toHaveCount(0);

  await main.getByRole('link', { name: 'Edit' }).click();
  await parent.click();
  await page.getByRole('option', { name: 'Support' }).click();
  await main.getByRole('button', { name: 'Update' }).click();
  await main.getByRole('link', { name: 'Support' }).click();
  await expect(main.getByRole('heading', { name: 'Support' })).toBeVisible();
  await expect(main.getByRole('link', { name: 'Paving' })).toBeVisible();
});

test('a very long name fits a list at any width', async ({ page, visit }) => {
  await visit('/browse/admin/time-sheet-line-item-classifications', { as: 'admin' });
  await page.getByRole('button', { name: 'New Classification' }).click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('W'.repeat(300));
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  for (const width of [1440, 390]) {
    await page.setViewportSize({ width, height: 900 });
    await expect(page.getByRole('button', { name: /^More actions for WWW/ })).toBeInViewport();
  }
});
