import { expect, test } from '../harness/test';

test('a trucker adds trailers and tractors in batches, and keeps a tractor that is on a shift', async ({
  page,
  visit,
  demo,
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
  await dialog.getByRole('button', { name: 'Create' }).click();

  await expect(rows).toHaveCount(2);
  await expect(rows.last()).toContainText('Default');

  await page.getByRole('button', { name: 'Parking Map' }).click();
  await expect(page.getByRole('region', { name: 'Parking map' })).toContainText('2 trailers');

  const tractors = '/browse/branches/1/truckers/1/equipment/tractors';
  const batch = page.getByRole('dialog', { name: 'Add Tractors' });
  demo.faults.add({ method: 'POST', path: '/v1/tractors', status: 422, detail: 'Plate is taken', times: 1 });
  await visit(tractors);
  await page.getByRole('button', { name: 'Add Tractors' }).click();
  // Two columns that were copied from a sheet.
  for (const [name, column] of [
    ['Number', 'T-1\r\nT-2\r\n'],
    ['Plate number', 'P1\nP2'],
  ] as const)
    await batch.getByRole('textbox', { name, exact: true }).evaluate((input, text) => {
      const clipboardData = new DataTransfer();
      clipboardData.setData('text/plain', text);
      input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
    }, column);
  await batch.getByRole('button', { name: 'Create' }).click();
  await expect(batch.getByText('1 row was not saved.')).toBeVisible();
  await expect(batch.getByRole('textbox', { name: 'Plate number' })).toHaveValue('P1');
  await batch.getByRole('button', { name: 'Create' }).click();
  await expect(batch).toBeHidden();
  expect(['T-1', 'T-2'].map((number) => demo.db.where('tractors', { number }).length)).toEqual([1, 1]);

  await visit(`${tractors}/1/destroy`);
  await expect(page.getByText('That tractor cannot be deleted.')).toBeVisible();

  await visit(tractors, { as: 'driver' });
  await expect(page.getByRole('button', { name: 'Add Tractors' })).toBeHidden();
});
