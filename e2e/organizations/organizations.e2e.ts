import { openFromSidebar } from '../harness/open-from-sidebar';
import { expect, test } from '../harness/test';

test('the administrator creates a branch, then its customer, trucker and developer, and finds each in its list', async ({
  page,
  visit,
}) => {
  const textbox = (name: string) => page.getByRole('textbox', { name });
  const crumb = (name: string) =>
    page.getByRole('navigation', { name: 'Breadcrumbs' }).getByRole('link', { name, exact: true });

  /** Goes up to the list and returns the new organization's row. */
  async function findIn(list: string, name: string) {
    await crumb(list).click();
    const row = page.getByRole('list', { name: list }).getByRole('link', { name });
    await expect(row).toBeVisible();

    return row;
  }

  await visit('/browse/branches', { as: 'admin' });
  await page.getByRole('link', { name: 'New Branch' }).click();
  await textbox('Company name').fill('Rock River Stone');
  await textbox('Abbreviation').fill('RRS');
  await textbox('Notification channel').fill('rrs-alerts');
  await textbox('Meridane channel').fill('rrs');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(crumb('Rock River Stone')).toBeVisible();
  await (await findIn('Branches', 'Rock River Stone')).click();

  for (const [kind, name, submitLabel] of [
    ['Customer', 'Oregon Paving', 'Create'],
    ['Trucker', 'Byron Cartage', 'Create'],
    ['Developer', 'Ogle County', 'Save'],
  ] as const) {
    await openFromSidebar(page, 'Directory', `${kind}s`);
    await page.getByRole('link', { name: `New ${kind}` }).click();
    await textbox('Name').fill(name);

    if (kind !== 'Developer') {
      await page.getByRole('combobox', { name: 'Address' }).fill('1200 Quarry Road');
      await page.keyboard.press('Tab');
    }

    await page.getByRole('button', { name: submitLabel, exact: true }).click();
    await expect(page.getByRole('heading', { name })).toBeVisible();

    await findIn(`${kind}s`, name);
    await expect(page.getByRole('list', { name: `${kind}s` }).getByRole('listitem')).toHaveCount(1);
  }
});
