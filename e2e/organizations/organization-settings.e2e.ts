import { expect, test } from '../harness/test';

const NOTIFY = "Notify a plan's time card approver";

test('a customer inherits a setting of its branch, overrides it, and inherits it again', async ({
  page,
  visit,
}) => {
  const value = page.locator('dl', { hasText: NOTIFY }).getByRole('definition');

  async function choose(answer: string) {
    await page.getByRole('button', { name: `Edit ${NOTIFY}` }).click();
    await value.getByRole('radio', { name: answer }).click();
    await value.getByRole('button', { name: 'Save' }).click();
  }

  await visit('/browse/branches/1/settings', { as: 'planner' });
  await choose('No');
  await expect(value).toHaveText('No');

  await visit('/browse/branches/1/customers/1/settings', { as: 'planner' });
  await expect(value).toHaveText(/^No\s*Inherited$/);

  await choose('Yes');
  await expect(value).toHaveText('Yes');
  await page.reload();
  await expect(value).toHaveText('Yes');

  await choose('Default');
  await expect(value).toHaveText(/^No\s*Inherited$/);
});

for (const organization of ['branches/1', 'branches/1/customers/1', 'branches/1/truckers/1']) {
  test(`every setting of ${organization} opens in its editor and is accepted as it stands`, async ({
    page,
    visit,
  }) => {
    test.slow();
    await visit(`/browse/${organization}/settings`, { as: 'admin' });

    const editButtons = page.getByRole('main').getByRole('button', { name: /^Edit / });
    const saveButton = page.getByRole('button', { name: /^(Save|Save Changes|Done)$/ });
    await expect(editButtons.first()).toBeVisible();

    for (const button of await editButtons.all()) {
      await button.click();
      await saveButton.click();
      await expect(page.getByRole('button', { name: /^(Cancel|Done)$/ })).toBeHidden();
    }
  });
}
