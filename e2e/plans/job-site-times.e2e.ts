import { expect, test } from '../harness/test';

test('a time at the job site is added with its end, and a crew member gets another start', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches/1/customers/1/job-production-plans/1', { as: 'planner' });
  await page.getByRole('button', { name: 'Job Site Time' }).click();
  await page.getByRole('button', { name: 'Add Time' }).click();

  await page.getByRole('combobox', { name: 'Person' }).click();
  await page.getByRole('option', { name: 'Russ Rourke' }).click();
  await page.getByRole('textbox', { name: 'Start: time' }).fill('10:00');
  await page.getByRole('textbox', { name: 'Description' }).fill('Set out the cones');
  await page.getByRole('dialog').getByRole('button', { name: 'Create' }).click();

  const time = page.getByRole('listitem').filter({ hasText: 'Set out the cones' });
  await expect(time).toContainText('Russ Rourke');
  await expect(time).toContainText('10:00 AM to 11:00 AM');

  // The new start adds a button to the dialog, and so moves "Update" away from the pointer.
  const dialog = page.getByRole('dialog');
  await page.getByRole('button', { name: 'Crew Requirements' }).click();
  await page.getByRole('button', { name: 'Russ Rourke' }).first().click();
  await dialog.getByRole('textbox', { name: 'Start: time' }).fill('7:20');
  await dialog.getByRole('button', { name: 'Update' }).click();
  await expect(dialog).toBeHidden();
});
