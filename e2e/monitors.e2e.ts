import type { Page } from '@playwright/test';
import { expect, test } from './harness/test';

const BRANCH = '/browse/branches/1';
const MONITOR = `${BRANCH}/monitor`;

/** The text of a report that needs a choice before it adds anything up. */
const ASKS_FIRST = /^(Choose a|No project chosen)/;

const directory = (page: Page) => page.getByRole('navigation', { name: 'Page directory' });

test('every report of the branch opens from its monitor and has figures; a report card leads to a driver', async ({
  page,
  visit,
}) => {
  test.slow();
  await visit(MONITOR, { as: 'planner' });
  const reports = directory(page).getByRole('link');
  // Some stand there only once the branch has told what it offers.
  await expect.poll(() => reports.count()).toBeGreaterThan(15);
  const names = (await reports.allInnerTexts()).map((name) => name.trim());

  for (const name of names) {
    await directory(page).getByRole('link', { name, exact: true }).click();
    const main = page.getByRole('main');
    const figures = main.locator('td, dd, li').filter({ hasText: /\d/ });
    const question = main.getByRole('paragraph').filter({ hasText: ASKS_FIRST });
    await expect(figures.or(question).first(), name).toBeVisible();
    await expect(page.getByRole('button', { name: 'Try again' }), name).toBeHidden();
    await page.evaluate((address) => (location.hash = address), MONITOR);
  }

  await directory(page).getByRole('link', { name: 'Profitability' }).click();
  const total = page.getByRole('table', { name: 'Profitability' }).getByRole('row', { name: /^Total/ });
  const byMonth = await total.innerText();
  expect(byMonth).toMatch(/\$[1-9]/);
  for (const groupBy of ['customer', 'trucker']) {
    await visit(`${MONITOR}/profitability?groupBy=${groupBy}`);
    await expect(page.getByRole('columnheader', { name: new RegExp(groupBy, 'i') })).toBeVisible();
    expect(await total.innerText()).toBe(byMonth);
  }

  await visit(`${MONITOR}/trucking-report-cards?startDate=2000-01-01`);
  await page.getByRole('button', { name: 'Maldonado Trucking' }).click();
  const drivers = page.getByRole('table', { name: 'By Driver' });
  await drivers.getByRole('button', { name: 'Dale Kowalczyk' }).click();
  await expect(page.getByRole('table', { name: 'By Date' })).toBeVisible();
  await expect(page).toHaveURL(/startDate=2000-01-01/);

  await page.reload();
  await expect(page.getByRole('table', { name: 'By Date' })).toBeVisible();
  await page.goBack();
  await expect(drivers).toBeVisible();
  await expect(page).toHaveURL(/startDate=2000-01-01/);
});

test('a trailer is matched and unmatched, two Trimoras are compared, and closed reports turn people away', async ({
  page,
  visit,
  demo,
}) => {
  await visit(`${BRANCH}/integrations`, { as: 'planner' });
  await page.getByRole('link', { name: /Geotab/ }).click();
  const open = page.getByRole('list', { name: 'Not matched yet' });
  const vehicle = page
    .getByRole('list', { name: 'Geotab' })
    .getByRole('listitem')
    .filter({ hasText: 'T102' });
  const trailer = open.getByRole('listitem').filter({ hasText: '1002' });

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The provider is busy', times: 1 });
  await trailer.dragTo(vehicle);
  await expect(page.getByText('The provider is busy')).toBeVisible();
  await expect(trailer).toBeVisible();

  await trailer.dragTo(vehicle);
  await expect(trailer).toBeHidden();
  await vehicle.getByRole('button', { name: 'Unmatch trailer 1002 from T102' }).click();
  await expect(trailer).toBeVisible();

  await visit(`${BRANCH}/trimora`);
  await expect(page.getByRole('button', { name: /^Remove A/ })).toBeVisible();
  await page.getByRole('textbox', { name: 'Lowest temperature' }).fill('40');
  await page.getByRole('button', { name: 'Add Trimora' }).click();
  const compared = page.getByRole('table', { name: 'By Period' }).getByRole('row', { name: /^Total/ });
  await expect(compared.getByRole('cell')).toHaveCount(3);
  const [, warmer, cooler] = await compared.getByRole('cell').allInnerTexts();
  expect(Number(warmer)).toBeGreaterThan(Number(cooler));
  await page.reload();
  await expect(compared).toContainText(String(warmer));
  expect(demo.db.all('sandrel-actual-statistics')).toHaveLength(2);

  await visit('/monitor');
  await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();

  await visit(`${MONITOR}/driver-utilization`, { as: 'operations' });
  await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();
  await expect(page).toHaveURL(new RegExp(`${BRANCH}$`));

  await visit('/monitor', { as: 'admin' });
  await expect(directory(page)).toBeVisible();
});
