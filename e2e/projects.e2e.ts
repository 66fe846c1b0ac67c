import { expect, test } from './harness/test';

test('a revenue item gets a new phase and two costs, and its margin follows without a reload', async ({
  page,
  visit,
}) => {
  const dialog = page.getByRole('dialog');
  const textbox = (name: string, scope = dialog) => scope.getByRole('textbox', { name, exact: true });

  async function pick(select: string, text: string, option: string, scope = dialog) {
    await scope.getByRole('combobox', { name: select }).click();
    await expect(page.getByRole('option').first()).toBeVisible();
    await page.keyboard.type(text);
    await page.getByRole('option', { name: option, exact: true }).click();
  }

  await visit('/browse/branches/1/projects/1/revenue-items', { as: 'planner' });
  await page.getByRole('button', { name: 'New Revenue Item' }).click();
  await dialog.getByRole('textbox', { name: 'Description' }).fill('Shoulder Stone');
  await textbox("Developer's quantity").fill('1,000');
  await pick('Unit', 'Ton', 'Ton');
  await textbox('Price per unit').fill('30');
  await pick('Phase', '', 'New phase…');
  await dialog.getByRole('textbox', { name: 'Phase name' }).fill('Shoulders');
  await dialog.getByText("Estimate the developer's whole quantity").click();
  await dialog.getByRole('button', { name: 'Save' }).click();

  await page.getByRole('button', { name: 'Add Cost Items' }).click();
  await dialog.getByRole('button', { name: 'Add Another' }).click();

  for (const [index, name] of ['Material', 'Trucking'].entries()) {
    const row = dialog.getByRole('group', { name: `Cost item ${index + 1}` });

    await pick('Cost classification', name, `${name} (Direct Costs)`, row);
    await textbox('Cost per unit', row).fill('12');
    await textbox('Quantity', row).fill('1000');
  }
  await dialog.getByRole('button', { name: 'Save' }).click();

  await expect(page.getByRole('row', { name: /Total/ })).toContainText('$24,000');
  await expect(page.getByText('20%', { exact: true })).toBeVisible();
});
