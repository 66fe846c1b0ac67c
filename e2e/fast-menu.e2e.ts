import { expect, test } from './harness/test';

test('by keyboard alone, a planner goes to a customer, keeps one of its pages through a reload and jumps to a record', async ({
  page,
  visit,
  demo,
}) => {
  const customer = demo.db.get('customers', 1).text('company-name');
  const selected = (name: string) => page.getByRole('row', { name, selected: true });
  const press = (key: string) => page.keyboard.press(key);
  const search = page.getByRole('combobox', { name: 'Search pages and records' });

  await visit('/browse', { as: 'planner' });
  await expect(page.getByRole('button', { name: 'Go to' })).toBeVisible();
  await press('Escape');
  await expect(search).toBeFocused();
  await page.keyboard.type(customer);
  await expect(selected(customer)).toBeVisible();
  await press('Enter');
  await expect(page).toHaveURL(/customers\/1$/);

  await press('Escape');
  await expect(search).toBeFocused();
  await page.keyboard.type('job sites');
  await expect(selected('Job Sites')).toBeVisible();
  await press('Tab');
  await press('Enter');
  await press('Escape');
  await expect(search).toBeHidden();

  await visit('/browse');
  await page.reload();
  await expect(page.getByRole('button', { name: 'Go to' })).toBeVisible();
  await press('Escape');
  await expect(page.getByRole('columnheader', { name: 'Shortcuts' })).toBeVisible();
  await page.keyboard.type('job sites');
  await expect(selected('Job Sites')).toBeVisible();
  await press('Enter');
  await expect(page).toHaveURL(/customers\/1\/job-sites$/);

  const ticket = demo.db.all('material-transactions')[0];
  await press('Escape');
  await page.keyboard.type(`${ticket?.id}`);
  while (!(await selected(`Material Transaction ${ticket?.id}`).isVisible())) await press('ArrowDown');
  await press('Enter');
  await expect(page).toHaveURL(new RegExp(`material-transactions/${ticket?.id}$`));
});
