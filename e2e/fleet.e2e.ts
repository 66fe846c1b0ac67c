import { expect, test } from './harness/test';

test('a trucker adds trailers in a batch, one of them the default, and finds them on the map', async ({
  page,
  visit,
}) => {
  const dialog = page.getByRole('dialog', { name: 'Add Trailers' });
  const rows = page.getByRole('list', { name: 'Trailers' }).getByRole('listitem');

  await visit('/browse/branches/1/truckers/1/equipment/trailers?trailerNumberSearchQuery=r-', {
    as: 'trucker',
  });
  await page.getByRole('button', { name: 'Add Trailers' }).click();
  await dialog.getByRole('textbox', { name: 'Number' }).fill('R-1, R-2');
  await dialog.getByRole('combobox', { name: 'Classification' }).click();
  await page.getByRole('option', { name: 'Tandem' }).click();
  await dialog.getByRole('button', { name: 'Split into 2' }).click();
  await dialog.getByText('Default trailer').last().click();
  await dialog.getByRole('button', { name: 'Save' }).click();

  await expect(rows).toHaveCount(2);
  await expect(rows.last()).toContainText('Default');

  await page.getByRole('button', { name: 'Parking Map' }).click();
  await expect(page.getByRole('region', { name: 'Parking map' })).toContainText('2 trailers');
});
