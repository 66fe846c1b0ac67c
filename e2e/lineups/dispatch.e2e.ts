import { expect, test } from '../harness/test';

test('a dispatcher adds the candidates of several customers and sends the ready shifts out', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches/1/lineups', { as: 'operations' });
  await page.getByRole('link', { name: 'Line Up Tomorrow' }).click();

  await page.getByRole('button', { name: 'Select All' }).click();
  await page.getByRole('button', { name: 'Add to Lineup' }).click();
  await expect(page.getByText('No plans are waiting')).toBeVisible();

  await page.getByRole('searchbox', { name: 'Job name or number' }).fill('granite');
  const offered = page.getByRole('list', { name: 'Shifts' }).getByText('Offered');
  await expect(page.getByText(/^1 of \d+ plans/)).toBeVisible();
  await expect(offered).toHaveCount(0);

  const dispatch = page.getByRole('button', { name: 'Dispatch 2 shifts' });
  await dispatch.click();
  await page.getByRole('button', { name: 'Cancel Dispatch' }).click();
  await dispatch.dblclick();

  await expect(offered).toHaveCount(2, { timeout: 20_000 });
  await expect(page.getByRole('button', { name: 'No shifts ready' })).toBeDisabled();
});
