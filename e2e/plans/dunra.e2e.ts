import { addDays } from '@lib/dates/day';
import { expect, test } from '../harness/test';

test('a dry run changes nothing and shows its result; applying it changes the plans', async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/branches/1/customers/1/job-production-plans/dunra', { as: 'planner' });

  const { db } = demo;
  const all = db.all('job-production-plans');
  const plans = all.filter(
    (plan) =>
      plan.one('customer')?.id === '1' &&
      plan.text('status') === 'approved' &&
      !plan.flag('is-template') &&
      plan.text('start-on') >= db.calendar.today,
  );
  const stateOf = () => all.map((plan) => [plan.text('job-number'), plan.text('start-on')]);
  const before = stateOf();
  const after = all.map((plan, index) =>
    plans.includes(plan) ? ['B-77', addDays(plan.text('start-on'), 7)] : before[index],
  );

  await page.getByRole('combobox', { name: 'Statuses' }).click();
  await page.getByRole('option', { name: 'Approved' }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Start date', exact: true }).click();
  await page.getByRole('textbox', { name: 'Move by' }).fill('7');
  await page.getByRole('button', { name: 'Job number' }).click();
  await page.getByRole('textbox', { name: 'New job number' }).fill('B-7');
  await page.getByRole('button', { name: 'Dry Run' }).click();

  const result = page.getByRole('region', { name: 'Result' });
  const apply = result.getByRole('button', { name: `Apply to ${plans.length} Plans` });
  await expect(result.getByRole('listitem').filter({ hasText: 'Job number B-7' })).toHaveCount(plans.length);
  expect(stateOf()).toEqual(before);

  await page.getByRole('textbox', { name: 'New job number' }).fill('B-77');
  await expect(apply).toBeHidden();
  await page.getByRole('button', { name: 'Dry Run' }).click();
  await apply.click();
  await page.getByRole('button', { name: 'Apply Changes' }).click();

  await expect(result.getByText(`The changes were applied to ${plans.length} plans`)).toBeVisible();
  await expect(apply).toBeHidden();
  expect(stateOf()).toEqual(after);
});

test("under a branch the customer is chosen first, and the form outlasts a look at a result's plan", async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/branches/1/job-production-plans/dunra', { as: 'planner' });

  await page.getByRole('combobox', { name: 'Customer' }).click();
  await page.getByRole('option', { name: demo.db.get('customers', 1).text('company-name') }).click();
  await page.getByRole('button', { name: 'Job number' }).click();
  await page.getByRole('textbox', { name: 'New job number' }).fill('B-77');
  await page.getByRole('button', { name: 'Dry Run' }).click();

  await page.getByRole('region', { name: 'Result' }).getByRole('link').first().click();
  await expect(page).toHaveURL(/customers\/1\/job-production-plans\/\d+$/);

  await page.goBack();
  await expect(page.getByRole('textbox', { name: 'New job number' })).toHaveValue('B-77');
  await expect(page.getByRole('region', { name: 'Result' }).getByRole('link').first()).toBeVisible();
});
