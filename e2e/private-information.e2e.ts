import { expect, test } from './harness/test';

test('private information is hidden from the user menu, and shown again from its notice', async ({
  page,
  visit,
  demo,
}) => {
  const plan = demo.db.get('job-production-plans', 1);
  const secrets = [
    plan.text('job-name'),
    plan.one('customer')?.text('company-name'),
    plan.one('planner')?.text('name'),
  ];
  const jobName = page.getByText(plan.text('job-name')).first();

  await visit('/browse/branches/1/customers/1/job-production-plans/1', { as: 'planner' });
  await expect(jobName).toBeVisible();

  await page.getByRole('button', { name: 'User menu' }).click();
  await Promise.all([
    page.waitForEvent('load'),
    page.getByRole('menuitem', { name: 'Hide private information' }).click(),
  ]);
  await expect(page.getByText('Private information is hidden.')).toBeVisible();
  await expect(page.getByText(plan.text('job-number')).first()).toBeVisible();
  for (const secret of secrets) await expect(page.locator('body')).not.toContainText(String(secret));

  await page.getByRole('button', { name: 'Show private information' }).click();
  await expect(jobName).toBeVisible();
});
