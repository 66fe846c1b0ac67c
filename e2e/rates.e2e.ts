import { expect, test } from './harness/test';

test('a planner builds adjusted rates in a new agreement and clones it, and only its parties see it', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db, faults } = demo;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  async function pick(select: string | RegExp, option: string) {
    await page.getByRole('combobox', { name: select }).click();
    await page.keyboard.type(option);
    await page.getByRole('option', { name: option, exact: true }).click();
  }

  await visit('/browse/branches/1/cost-indexes/new', { as: 'planner' });
  await page.getByLabel('Cost Index Name').fill('Gulf Diesel');
  await page.getByLabel('URL').fill('javascript:alert(1)');
  await press('Create');
  await page.getByRole('link', { name: /Gulf Diesel/ }).click();
  await expect(page.getByText('javascript:alert(1)')).toBeVisible();
  await expect(page.getByRole('link', { name: /javascript/ })).toHaveCount(0);
  await press('New Entry');
  await page.getByLabel('Value').fill('3.74');
  await page.getByRole('textbox', { name: 'Start date' }).fill(db.calendar.day(-3));
  await page.getByRole('textbox', { name: 'End date' }).fill(db.calendar.day(3));
  await press('Create');
  await expect(page.getByText('3.74')).toBeVisible();

  await visit('/browse/branches/1/truckers/1/rate-agreements/new');
  await page.getByLabel('Name').fill('Summer Paving');
  await press('Create');

  await press('Add Rates');
  const source = db.all('rate-agreements').at(-1);
  const ratesMade = () => db.where('rates', { rated: source }).length;
  await page.getByText('By the hour').click();
  await page.getByLabel('Price per unit').fill('a hundred');
  await press('Save');
  await expect(
    page
      .getByRole('dialog')
      .getByText(/number/)
      .first(),
  ).toBeVisible();
  expect(ratesMade()).toBe(0);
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

  // The slow server takes the first rate, and refuses the second.
  const release = faults.hold({ method: 'POST', path: '/v1/rate-adjustments' });
  await press('Save');
  await expect.poll(ratesMade).toBe(1);
  faults.add({ method: 'POST', path: '/v1/rates', status: 422, detail: 'Too low', times: 1 });
  release();
  await expect(page.getByText('Too low')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Job number' })).toHaveValue('J-7');
  await expect(page.getByLabel('Price per unit').last()).toHaveValue('40');
  await press('Save');
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('$103.00')).toBeVisible();
  expect(ratesMade()).toBe(2);
  expect(db.where('shift-scopes', { 'job-number': 'J-7' })).toHaveLength(2);

  await page.getByRole('link', { name: 'Hourly' }).click();
  await press('Edit Breakdown');
  await page.getByLabel('Quantity').first().fill('90');
  await press('Update');
  await expect(page.getByRole('dialog').getByText(/blank/).first()).toBeVisible();
  expect(source?.many('rates').map((rate) => rate.get('price-per-unit-breakdown'))).toEqual([null, null]);
  await press('Cancel');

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
  await pick('Trucker', db.get('truckers', 2).text('company-name'));
  await press('Clone Agreement');
  await expect(page).toHaveURL(/truckers\/2\/rate-agreements\/\d+$/);
  await expect(page.getByText('$103.00')).toBeVisible();

  expect(source?.many('rates.adjustments')).toHaveLength(1);
  expect(db.all('shift-scopes').at(-1)?.number('minute-min')).toBe(19 * 60);

  const truckers = '/browse/branches/1/truckers/1/rate-agreements';
  await visit(truckers, { as: 'trucker' });
  await expect(page.getByRole('link', { name: 'Summer Paving' })).toBeVisible();
  for (const [as, address] of [
    ['driver', truckers],
    ['customer', '/browse/branches/1/customers/1/rate-agreements'],
  ] as const) {
    await visit(address, { as });
    await expect(page.getByText('You do not have permission to view that screen.')).toBeVisible();
  }
});
