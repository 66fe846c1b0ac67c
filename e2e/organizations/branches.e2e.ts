import { expect, test } from '../harness/test';

test('the administrator creates a branch, lands on its settings and finds it in the list', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches', { as: 'admin' });
  await page.getByRole('link', { name: 'New Branch' }).click();

  await page.getByRole('textbox', { name: 'Company name' }).fill('Rock River Stone');
  await page.getByRole('textbox', { name: 'Notification channel' }).fill('rrs-alerts');
  await page.getByRole('textbox', { name: 'Meridane channel' }).fill('rrs');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByText('This field is required.').first()).toBeVisible();

  await page.getByRole('textbox', { name: 'Abbreviation' }).fill('RRS');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.locator('dl', { hasText: 'Default trucker payment terms' })).toContainText('30 days');

  await page.getByRole('link', { name: 'Branches' }).click();
  await expect(page.getByRole('list', { name: 'Branches' })).toContainText('Rock River Stone');
});

test("the admin toolkit admits a branch's manager", async ({ page, visit }) => {
  await visit('/browse/branches/1/admin-toolkit', { as: 'planner' });
  await page.getByRole('main').getByRole('link', { name: 'Business Units' }).click();

  await expect(page.getByRole('link', { name: 'New Business Unit' })).toBeVisible();
});

test("the admin toolkit refuses a branch's operations member", async ({ page, visit }) => {
  await visit('/browse/branches/1/admin-toolkit', { as: 'operations' });

  await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();
  await expect(page).toHaveURL(/#\/browse$/);
});
