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

test('on a shared computer nobody works in the name of the one who has left, whose typing stays', async ({
  page,
  context,
  visit,
  demo,
}) => {
  await visit(`${CUSTOMER}/job-sites/new`, { as: 'planner' });
  await page.getByRole('textbox', { name: 'Name' }).fill('Elm Street');

  const other = await context.newPage();
  await other.goto(`/#${CUSTOMER}`);
  await expect(other.getByRole('button', { name: 'User menu' })).toBeVisible();
  const third = await context.newPage();
  await third.goto('/#/logout');
  await third.getByRole('button', { name: 'Log out' }).click();
  await expect(other).toHaveURL(/#\/login$/);

  // A colleague takes over.
  await other.getByLabel('Email or mobile number').fill('trucker@example.com');
  await other.getByRole('button', { name: 'Send login code' }).click();
  await other.getByRole('textbox', { name: 'Login code' }).fill(demo.loginCode);
  await other.getByRole('button', { name: 'Sign in' }).click();
  await expect(other).toHaveURL(/#\/now$/);

  await expect(page.getByText('Your session has ended.')).toBeVisible();
  await page.getByRole('button', { name: 'Login Again' }).click();
  await expect(page.getByText('sent to planner@example.com')).toBeVisible();
  await page.getByRole('textbox', { name: 'Login code' }).fill(demo.loginCode);
  await page.getByRole('button', { name: 'Sign in' }).click();

  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('Your session has ended.')).toBeHidden();
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Elm Street');
  await other.getByRole('button', { name: 'User menu' }).click();
  await expect(other.getByRole('menu').getByText('Paula Okafor')).toBeVisible();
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
