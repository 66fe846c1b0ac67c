import { openFromSidebar } from '../harness/open-from-sidebar';
import { expect, test } from '../harness/test';

for (const kind of ['Customer', 'Trucker']) {
  test(`the administrator creates a ${kind.toLowerCase()} and finds it in its list`, async ({
    page,
    visit,
  }) => {
    await visit(`/browse/branches/1/${kind.toLowerCase()}s`, { as: 'admin' });
    await page.getByRole('link', { name: `New ${kind}` }).click();

    await page.getByRole('textbox', { name: 'Company name' }).fill('Zinnia Transit');
    await page.getByRole('combobox', { name: 'Address' }).fill('1200 Quarry Road');
    await page.keyboard.press('Tab');
    await page.getByRole('button', { name: 'Create', exact: true }).click();
    await expect(page.getByRole('heading', { name: 'Zinnia Transit' })).toBeVisible();

    await page
      .getByRole('navigation', { name: 'Breadcrumbs' })
      .getByRole('link', { name: `${kind}s` })
      .click();
    await expect(page.getByRole('list', { name: `${kind}s` })).toContainText(
      /Zinnia Transit.*1200 W Quarry Road/,
    );
  });
}

test("a trucker's insurance is deleted, abandoned half-way and entered again", async ({ page, visit }) => {
  await visit('/browse/branches/1/truckers/1/insurance/edit/destroy', { as: 'trucker' });
  await page.getByRole('button', { name: 'Delete Insurance' }).click();
  await expect(page).toHaveURL(/truckers\/1$/);

  const openInsurance = () => openFromSidebar(page, 'Administration', 'Insurance');
  await openInsurance();
  await page.getByRole('link', { name: 'Add Insurance' }).click();
  await page.getByRole('textbox', { name: 'Company name' }).fill('Abandoned');
  await openInsurance();
  await page.getByRole('button', { name: 'Discard' }).click();

  await page.getByRole('link', { name: 'Add Insurance' }).click();
  await page.getByRole('textbox', { name: 'Company name' }).fill('Prairie Mutual');
  await page.getByRole('textbox', { name: 'Contact name' }).fill('Ida Novak');
  await page.getByRole('textbox', { name: 'Phone number' }).fill('6305550123');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('(630) 555-0123')).toBeVisible();
});

test('a trucker is referred only once', async ({ page, visit, demo }) => {
  async function choose(name: string, option: string) {
    await page.getByRole('combobox', { name }).click();
    await page.keyboard.type(option);
    await page.getByRole('option', { name: option }).click();
  }
  const truckerName = (id: number) => demo.db.get('truckers', id).text('company-name');

  await visit('/browse/branches/1/truckers/referrals/new', { as: 'admin' });
  await choose('Trucker', truckerName(5));
  await choose('Referred by', 'Dale Kowalczyk');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Referral already exists for this trucker').first()).toBeVisible();

  await choose('Trucker', truckerName(2));
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('heading', { name: truckerName(2) })).toBeVisible();
  await expect(page.getByRole('main')).toContainText('$100.00');
});

test('Back returns to a customer on a later page of the list', async ({ page, visit, demo }) => {
  for (let number = 1; number <= 50; number++)
    demo.db.add('customers', { 'company-name': `Zinnia Paving ${number}`, broker: 1, 'is-active': true });
  await visit('/browse/branches/1/customers', { as: 'planner' });
  const rows = page.getByRole('list', { name: 'Customers' }).getByRole('link');
  const scrollY = () => page.evaluate(() => Math.round(window.scrollY));

  for (const row of [14, 28, 40]) await rows.nth(row).scrollIntoViewIfNeeded();
  const position = await scrollY();
  await rows.nth(40).click();
  await expect.poll(scrollY).toBe(0);

  await page.goBack();
  await expect.poll(scrollY).toBeCloseTo(position, -1);
});
