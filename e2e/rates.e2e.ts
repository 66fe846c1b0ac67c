import { expect, test } from './harness/test';

test('a planner builds adjusted rates in a new agreement, and clones it for another trucker', async ({
  page,
  visit,
  demo,
}) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  async function pick(select: string | RegExp, option: string) {
    await page.getByRole('combobox', { name: select }).click();
    await page.keyboard.type(option);
    await page.getByRole('option', { name: option, exact: true }).click();
  }

  await visit('/browse/branches/1/cost-indexes/new', { as: 'planner' });
  await page.getByLabel('Cost Index Name').fill('Gulf Diesel');
  await press('Save');
  await page.getByRole('link', { name: /Gulf Diesel/ }).click();
  await press('New Entry');
  await page.getByLabel('Value').fill('3.74');
  await page.getByRole('textbox', { name: 'Start date' }).fill(demo.db.calendar.day(-3));
  await page.getByRole('textbox', { name: 'End date' }).fill(demo.db.calendar.day(3));
  await press('Save');
  await expect(page.getByText('3.74')).toBeVisible();

  await visit('/browse/branches/1/truckers/1/rate-agreements/new');
  await page.getByLabel('Name').fill('Summer Paving');
  await press('Create');

  await press('Add Rates');
  await page.getByText('By the hour').click();
  await page.getByLabel('Price per unit').fill('100');
  await pick('Add a criterion', 'Earliest time of day');
  await page.getByRole('textbox', { name: 'Earliest time of day' }).fill('7p');
  await pick('Add a criterion', 'Job number');
  await page.getByRole('textbox', { name: 'Job number' }).fill('J-7');
  await press('Add Adjustment');
  await pick('Cost index', 'Gulf Diesel');
  await page.getByLabel('Base index value').fill('3.4');
  await page.getByLabel('Share of the price').fill('0.3');
  await press('Held Hour');
  await page.getByLabel('Price per unit').last().fill('40');
  await press('Save');
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('$103.00')).toBeVisible();

  const source = demo.db.all('rate-agreements').at(-1);

  await visit(
    `/browse/branches/1/truckers/1/rate-agreements/${source?.id}/driver-day-time-card-constraints/new`,
  );
  await page.getByRole('combobox', { name: 'Type' }).first().click();
  await page.getByRole('option', { name: 'Maximum', exact: true }).click();
  await page.getByRole('textbox', { name: /^Amount/ }).fill('1500');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('link', { name: 'Maximum of $1,500.00' })).toBeVisible();

  await page.getByRole('button', { name: 'More actions' }).first().click();
  await page.getByRole('menuitem', { name: 'Clone' }).click();
  await pick('Trucker', demo.db.get('truckers', 2).text('company-name'));
  await press('Clone Agreement');
  await expect(page).toHaveURL(/truckers\/2\/rate-agreements\/\d+$/);
  await expect(page.getByText('$103.00')).toBeVisible();

  expect(source?.many('rates.adjustments')).toHaveLength(1);
  expect(demo.db.all('shift-scopes').at(-1)?.number('minute-min')).toBe(19 * 60);
});
