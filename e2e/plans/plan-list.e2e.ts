import { addPlan } from '@demo/domains/plans/add-plan';
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

const BRANCH = '/browse/branches/1';
const PLANS = `${BRANCH}/customers/1/job-production-plans`;

const rowsOf = (page: Page) => page.getByRole('list', { name: /^Plans of/ }).getByRole('listitem');

test('the list is filtered and searched over a range of days, and its address brings the same rows', async ({
  page,
  visit,
  demo,
}) => {
  const add = (name: string, day: number, status: string) =>
    addPlan(demo.db.get('job-sites', 1), { 'job-name': name, 'start-on': demo.db.calendar.day(day), status });
  add('Zinnia North', 2, 'approved');
  add('Zinnia South', 4, 'approved');
  add('Zinnia Draft', 3, 'editing');
  add('Zinnia Far', 20, 'approved');

  // The rows are drawn as they come near the view.
  await page.setViewportSize({ width: 1280, height: 6000 });
  await visit(`${BRANCH}/job-production-plans`, { as: 'admin' });
  const names = rowsOf(page).getByRole('link');

  await page.getByRole('combobox', { name: 'Date range' }).click();
  await page.getByRole('button', { name: 'Next 7 days' }).click();
  await page.getByRole('combobox', { name: 'Status' }).click();
  await page.getByRole('option', { name: 'Approved' }).click();
  await page.keyboard.press('Escape');
  await expect(names.filter({ hasText: 'Zinnia' })).toHaveText(['Zinnia North', 'Zinnia South']);

  await page.getByRole('searchbox', { name: 'Job name or number' }).fill('zinnia');
  await expect(names).toHaveText(['Zinnia South', 'Zinnia North']);

  await page.reload();
  await expect(names).toHaveText(['Zinnia South', 'Zinnia North']);

  await page.getByRole('button', { name: /Clear Date range/i }).click();
  await expect(page).not.toHaveURL(/statuses/);
  await expect(names).toHaveText(['Zinnia Far', 'Zinnia South', 'Zinnia Draft', 'Zinnia North']);

  await names.first().click();
  await expect(page.getByRole('heading', { name: /Zinnia Far/ })).toBeVisible();
});

test('several plans are submitted at once, and a refused one stays ticked', async ({ page, visit, demo }) => {
  for (const name of ['Zinnia North', 'Zinnia South'])
    addPlan(demo.db.get('job-sites', 1), { 'job-name': name, 'start-on': '2020-06-10' });
  demo.faults.add({
    path: '/v1/job-production-plan-submissions',
    status: 422,
    detail: 'It needs a foreman',
    times: 1,
  });

  await visit(`${PLANS}?startOn=2020-06-10`, { as: 'admin' });
  await expect(rowsOf(page)).toHaveCount(2);
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Change Several Plans' }).click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await page.getByRole('combobox', { name: 'Change to' }).click();
  await page.getByRole('option', { name: 'Submitted' }).click();
  await page.getByRole('button', { name: 'Submit 2 plans' }).click();

  await expect(page.getByText('It needs a foreman')).toBeVisible();
  await expect(rowsOf(page).filter({ hasText: 'Submitted' }).getByRole('checkbox')).not.toBeChecked();
  await expect(rowsOf(page).filter({ hasText: 'Editing' }).getByRole('checkbox')).toBeChecked();

  // On a low screen the bar of buttons lies over the rows, but not over the one that the keyboard has come to.
  await page.setViewportSize({ width: 1440, height: 400 });
  const last = rowsOf(page).last().getByRole('checkbox');
  await last.focus();
  await expect
    .poll(() =>
      last.evaluate((box) => {
        const { x, y } = box.getBoundingClientRect();
        return (
          document.elementFromPoint(x + 1, y + 1)?.closest('[aria-label="Change several plans"]') === null
        );
      }),
    )
    .toBe(true);

  const scrolled = () => page.evaluate(() => scrollY);
  const before = await scrolled();
  await page.getByRole('button', { name: 'Done' }).focus();
  expect(await scrolled()).toBe(before);
});

test('a quality-control requirement is added, given a note and removed', async ({ page, visit, demo }) => {
  addPlan(demo.db.get('job-sites', 1), { 'start-on': '2020-06-10' });

  await visit(`${PLANS}?startOn=2020-06-10`, { as: 'admin' });
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Manage Quality Control' }).click();
  await page.getByRole('button', { name: 'Requirement' }).first().click();

  const name = await page.getByRole('menuitem').first().innerText();
  await page.getByRole('menuitem', { name }).click();
  await rowsOf(page).getByRole('button', { name }).click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Every 500 tons');
  await page.getByRole('button', { name: 'Update', exact: true }).click();

  await page.getByRole('button', { name: `${name}: Every 500 tons` }).click();
  await page.getByRole('button', { name: 'Remove' }).click();
  await page.getByRole('alertdialog').getByRole('button').last().click();
  await expect(rowsOf(page)).not.toContainText(name);
});

test("further rows come on scrolling, Back finds its place, and another customer's list has its own", async ({
  page,
  visit,
  demo,
}) => {
  const add = (site: number, name: string) =>
    addPlan(demo.db.get('job-sites', site), { 'job-name': name, 'start-on': '2020-06-10' });
  for (let number = 1; number <= 50; number++) add(1, `Zinnia ${number}`);
  const otherCustomer = add(7, 'Aster').one('customer')?.id;

  await visit(`${PLANS}?startOn=2020-06-10`, { as: 'admin' });
  const names = rowsOf(page).getByRole('link');
  await names.nth(19).scrollIntoViewIfNeeded();
  await names.nth(35).click();
  await expect(page.getByRole('heading', { name: /Zinnia/ })).toBeVisible();

  await page.goBack();
  await expect(names.nth(35)).toBeInViewport();
  await page.getByRole('banner').getByRole('button').first().focus();
  await expect(names.nth(35)).toBeInViewport();

  await visit(`${BRANCH}/customers/${otherCustomer}/job-production-plans?startOn=2020-06-10`);
  await expect(names).toHaveText(['Aster']);
});
