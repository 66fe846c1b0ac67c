import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';

const CUSTOMER = '/browse/branches/1/customers/1';

test('a job site is created from a typed address, and keeps the spot to which its pin is moved', async ({
  page,
  visit,
  demo,
}) => {
  await visit(CUSTOMER, { as: 'planner' });
  await openFromSidebar(page, 'Directory', 'Job Sites');
  await page.getByRole('link', { name: 'New Job Site' }).click();

  await page.getByRole('textbox', { name: 'Name' }).fill('Quarry Road Culvert');
  await page.getByRole('combobox', { name: 'Address' }).fill('1200 Quarry Road');
  await page.keyboard.press('Tab');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Quarry Road Culvert' })).toBeVisible();

  const latitude = () => Number(stored()?.text('address-latitude'));
  const stored = () => demo.db.all('job-sites').find((site) => site.text('name') === 'Quarry Road Culvert');
  const geocoded = latitude();
  expect(geocoded).toBeCloseTo(41.6);

  await page.getByRole('link', { name: 'Edit' }).click();
  const map = page.getByRole('region', { name: 'Address on the map' });
  await map.getByTitle('Pin').dragTo(map, { targetPosition: { x: 200, y: 60 }, steps: 5 });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Quarry Road Culvert' })).toBeVisible();

  expect(latitude()).toBeGreaterThan(geocoded);
  expect(stored()?.flag('skip-address-geocoding')).toBe(true);
});

test("a duplicate name and a server's refusal each show their message and keep what was typed", async ({
  page,
  visit,
  demo,
}) => {
  await visit(`${CUSTOMER}/job-sites/1/edit`, { as: 'planner' });
  const name = page.getByRole('textbox', { name: 'Name' });
  const takenName = demo.db.get('job-sites', 2).text('name');

  await name.fill(takenName);
  await name.press('Enter');
  await expect(name).toHaveAccessibleDescription(/must be unique per customer/);
  await expect(name).toHaveValue(takenName);

  demo.faults.add({ method: 'PATCH', path: '/v1/job-sites', status: 422, detail: 'The site is locked' });
  await name.fill('Another Name');
  await name.press('Enter');
  await expect(page.getByText('The site is locked')).toBeVisible();
  await expect(name).toHaveValue('Another Name');
});

test('Back and Forward keep the filters and the scroll position', async ({ page, visit, demo }) => {
  for (let number = 1; number <= 40; number++) {
    demo.db.add('job-sites', { name: `Zinnia Lot ${number}`, address: `${number} Zinnia Way`, customer: 1 });
  }

  await visit(`${CUSTOMER}/job-sites`, { as: 'planner' });
  const search = page.getByRole('searchbox', { name: 'Name or Address' });
  const rows = page.getByRole('list', { name: 'Job sites' }).getByRole('link');
  const scrollY = () => page.evaluate(() => Math.round(window.scrollY));

  await search.fill('zinnia');
  await search.press('Enter');
  await expect(page).toHaveURL(/name-or-address=zinnia$/);
  await rows.nth(14).scrollIntoViewIfNeeded();
  await rows.nth(25).scrollIntoViewIfNeeded();
  const position = await scrollY();
  expect(position).toBeGreaterThan(500);

  await rows.nth(25).click();
  await expect(page.getByRole('heading', { name: /Zinnia Lot/ })).toBeVisible();

  await page.goBack();
  await expect(search).toHaveValue('zinnia');
  await expect.poll(scrollY).toBeCloseTo(position, -1);

  await page.goForward();
  await page
    .getByRole('navigation', { name: 'Breadcrumbs' })
    .getByRole('link', { name: 'Job Sites' })
    .click();
  await expect(search).toHaveValue('zinnia');
  await expect.poll(scrollY).toBeCloseTo(position, -1);
});
