import { openFromSidebar } from '../harness/open-from-sidebar';
import { expect, test } from '../harness/test';

const BRANCH = '/browse/branches/1';

test('a branch manager adds an existing person and a new one, changes the kind, and removes the member', async ({
  page,
  visit,
  demo,
}) => {
  const main = page.getByRole('main');
  const members = main.getByRole('list', { name: 'Members' });
  const openList = () => openFromSidebar(page, 'Directory', 'Users');
  const save = () => page.getByRole('button', { name: 'Save', exact: true }).click();

  await visit(BRANCH, { as: 'planner' });
  await openList();
  await main.getByRole('link', { name: 'Add Member' }).click();
  await page.getByRole('textbox', { name: 'Email address' }).fill('outsider@example.com');
  await expect(main.getByText('Olive Tanaka')).toBeVisible();
  await save();
  await expect(main.getByRole('heading', { name: 'Olive Tanaka' })).toBeVisible();

  await openList();
  await main.getByRole('link', { name: 'Add Member' }).click();
  await page.getByRole('textbox', { name: 'Email address' }).fill('nia@example.com');
  await page.getByRole('textbox', { name: 'Name' }).fill('Nia Castellano');
  await save();
  await expect(main.getByRole('heading', { name: 'Nia Castellano' })).toBeVisible();

  const kinds = () =>
    demo.db
      .where('users', { name: 'Nia Castellano' })
      .flatMap((user) => user.many('memberships'))
      .map((membership) => membership.text('kind'));
  expect(kinds()).toEqual(['operations']);

  await main.getByRole('link', { name: 'Edit' }).click();
  await page.getByRole('combobox', { name: 'Kind' }).click();
  await page.getByRole('option', { name: 'Manager' }).click();
  await save();
  await expect.poll(kinds).toEqual(['manager']);

  await main.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('button', { name: 'Delete Membership' }).click();
  await expect(members.getByText('Olive Tanaka')).toBeVisible();
  await expect(members.getByText('Nia Castellano')).toBeHidden();
  expect(kinds()).toEqual([]);
});

for (const screen of ['memberships', 'admin-toolkit']) {
  test(`the branch's operations member is refused its ${screen}`, async ({ page, visit }) => {
    await visit(`${BRANCH}/${screen}`, { as: 'operations' });

    await expect(page.getByText('You do not have permission to view that screen.').first()).toBeVisible();
    await expect(page).toHaveURL(/#\/browse$/);
  });
}
