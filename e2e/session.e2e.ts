import { expect, test } from './harness/test';

const CUSTOMER = '/browse/branches/1/customers/1';

test('a deep link leads through sign-in, survives a reload and ends with a logout', async ({
  page,
  visit,
  demo,
}) => {
  const customerName = demo.db.get('customers', 1).text('company-name');

  await visit(CUSTOMER);
  await expect(page).toHaveURL(/#\/login$/);
  await page.getByLabel('Email or mobile number').fill('planner@example.com');
  await page.getByRole('button', { name: 'Send login code' }).click();

  // A phone may drop the page while its owner fetches the code.
  await expect(page.getByRole('textbox', { name: 'Login code' })).toBeFocused();
  await page.reload();
  await expect(page.getByText('planner@example.com')).toBeVisible();

  await page.getByRole('textbox', { name: 'Login code' }).fill('000000');
  await page.keyboard.press('Enter');
  await expect(page.getByText("That code didn't work")).toBeVisible();

  await page.getByRole('textbox', { name: 'Login code' }).fill(demo.loginCode);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page).toHaveURL(`/#${CUSTOMER}`);
  await expect(page.getByRole('heading', { name: customerName })).toBeVisible();

  await page.reload();
  await expect(page.getByRole('heading', { name: customerName })).toBeVisible();

  const newPage = page.waitForEvent('load');
  await page.getByRole('button', { name: 'User menu' }).click();
  await page.getByRole('menuitem', { name: 'Log out' }).click();
  await newPage;
  await expect(page.getByRole('heading', { name: 'Sign in' })).toBeVisible();
  await expect(page.locator('body')).not.toContainText('Paula');

  await visit(CUSTOMER);
  await expect(page).toHaveURL(/#\/login$/);
});

test('logging out in one tab logs out the others', async ({ page, context, visit }) => {
  await visit('/browse', { as: 'planner' });
  await expect(page.getByRole('button', { name: 'User menu' })).toBeVisible();

  const other = await context.newPage();
  await other.goto('/#/logout');
  await other.getByRole('button', { name: 'Log out' }).click();

  await expect(page.getByRole('heading', { name: 'Sign in' })).toBeVisible();
});

test('an outsider is refused at a customer, and Back does not lead into it again', async ({
  page,
  visit,
}) => {
  await visit('/now', { as: 'outsider' });
  await expect(page.getByRole('button', { name: 'User menu' })).toBeVisible();
  await visit(CUSTOMER);

  await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();
  await expect(page).toHaveURL(/#\/browse$/);

  await page.goBack();
  await expect(page).toHaveURL(/#\/now$/);
});

test('an administrator masquerades as a driver, with only their rights and in every tab, and returns', async ({
  page,
  context,
  visit,
}) => {
  await visit('/browse/users/5', { as: 'admin' });
  const other = await context.newPage();
  await other.goto('/#/now');
  await expect(other.getByRole('button', { name: 'User menu' })).toBeVisible();

  await page.getByRole('button', { name: 'Masquerade' }).click();
  await expect(page.getByText('Masquerading as Dale Kowalczyk')).toBeVisible();
  await expect(other.getByText('Masquerading as Dale Kowalczyk')).toBeVisible();

  await visit(CUSTOMER);
  await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();

  const newPage = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Stop masquerading' }).click();
  await newPage;

  await page.getByRole('button', { name: 'User menu' }).click();
  await expect(page.getByText('Avery Lindqvist')).toBeVisible();
  await expect(page.getByText('Masquerading as')).toBeHidden();
  await expect(other.getByText('Masquerading as')).toBeHidden();
});
