import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { expect, test } from '../harness/test';
import { lineupPage } from './lineup-page';

test('a dispatcher ranks the trucks for a plan, then moves one from the plan list', async ({
  page,
  visit,
  demo,
}) => {
  const plan = livePlanOf(demo.db);
  const { click } = lineupPage(page);
  // Trucks that move to any other plan wait for its approval.
  for (const each of demo.db.where('job-production-plans', { 'start-on': demo.db.calendar.today }))
    if (['editing', 'submitted'].includes(each.text('status'))) each.set({ status: 'approved' });

  await visit('/browse/branches/1/jobs-locator', { as: 'operations' });
  await click(new RegExp(`Find trucks for ${plan.text('job-name')}`));
  const trucks = page.getByRole('table', { name: 'Trucks to move' });
  await expect(trucks.getByText('Could join').first()).toBeVisible();

  await visit('/browse/branches/1/job-production-plans');
  await click('More actions');
  await page.getByRole('menuitem', { name: 'Move Trucks' }).click();
  const dialog = page.getByRole('dialog');
  await dialog
    .getByRole('button', { name: /^Move to/ })
    .first()
    .click();
  const driver = dialog.getByRole('checkbox').first();
  const name = await driver.getAttribute('aria-label');
  await driver.check({ force: true });
  await dialog.getByRole('button', { name: 'Move 1 Driver' }).click();
  await expect(dialog.getByText('The new shift has gone out.')).toBeVisible();

  const moved = demo.db.all('job-schedule-shifts').at(-1);
  await visit(
    `/browse/branches/1/customers/${moved?.one('customer')?.id}/job-production-plans/${moved?.one('job-production-plan')?.id}`,
  );
  await click(/^Shifts/);
  await expect(
    page.getByText(name ?? moved?.one('lineup-job-schedule-shift.driver')?.text('name') ?? '').first(),
  ).toBeVisible();
});
