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

  // The menus' code waits until somebody opens one.
  let isMenuLoaded = false;
  page.on('request', (request) => (isMenuLoaded ||= /(fast-menu-panel|quick-menu)-/.test(request.url())));

  await visit('/browse', { as: 'planner' });
  await expect(page.getByRole('button', { name: 'Go to' })).toBeVisible();
  expect(isMenuLoaded).toBe(false);
  await press('Escape');
  await expect(search).toBeFocused();
  expect(isMenuLoaded).toBe(true);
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

test("against a slow server only the last text's records show; today's plans broadcast, and an administrator acts as a user who was found", async ({
  page,
  visit,
  demo: { db, faults },
}) => {
  const [first, last] = [db.get('customers', 1), db.get('customers', 2)].map((row) =>
    row.text('company-name'),
  );
  await visit('/browse', { as: 'operations' });
  await page.getByRole('button', { name: 'Go to' }).click();
  faults.add({ path: '/v1/customers', delay: 1500 });
  const search = page.getByRole('combobox', { name: 'Search pages and records' });
  await search.pressSequentially(first ?? '', { delay: 30 });
  await page.waitForTimeout(400);
  await search.fill('');
  await search.pressSequentially(last ?? '', { delay: 30 });
  await expect(page.getByRole('row', { name: last })).toBeVisible();
  await expect(page.getByRole('row', { name: first })).toBeHidden();

  const plan = db
    .where('job-production-plans', { 'start-on': db.calendar.today, customer: 1 })
    .find((each) => each.text('job-name'));
  await visit('/browse', { as: 'planner' });
  await page.getByRole('button', { name: 'Quick menu' }).click();
  await expect(page.getByRole('textbox', { name: 'Find a record, then a page of it' })).toBeFocused();
  await page.keyboard.type(plan?.text('job-name') ?? '');
  const results = page.getByRole('list', { name: 'Results' });
  await results.getByRole('link', { name: 'Broadcast' }).first().waitFor();
  await page.keyboard.press('Shift+Enter');
  await expect(results.getByRole('listitem')).toHaveCount(1);
  await results.getByRole('link', { name: 'Broadcast' }).click();
  await expect(page).toHaveURL(/job-production-plans\/\d+\/broadcast-messages$/);

  const driver = db.get('users', 3).text('name');
  await visit('/browse', { as: 'admin' });
  await page.getByRole('button', { name: 'Go to' }).click();
  await expect(search).toBeFocused();
  await page.keyboard.type(driver);
  await page.getByRole('button', { name: `Masquerade as ${driver}` }).click();
  await expect(page.getByText(`Masquerading as ${driver}`)).toBeVisible();
});
