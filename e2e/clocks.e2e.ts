import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { TEST_TIME } from '@testing/test-time';
import { expect, test } from './harness/test';

const CUSTOMER = '/browse/branches/1/customers/1';

test('a tab that was left open overnight shows the new day in the morning', async ({ page, visit }) => {
  await page.clock.install({ time: TEST_TIME });
  await visit(CUSTOMER, { as: 'planner' });
  const plan = (name: string) => page.getByRole('link', { name });
  await expect(plan('Curb Backfill')).toBeVisible();

  await page.clock.fastForward('22:00:00');
  await expect(plan('Evening Patching')).toBeVisible();
  await expect(plan('Curb Backfill')).toBeHidden();
});

test('a live screen shows every change on a computer whose clock is three minutes fast', async ({
  page,
  visit,
  demo,
}) => {
  const live = livePlanOf(demo.db);
  await page.clock.install({ time: TEST_TIME.getTime() + 3 * 60_000 });
  await visit(`${CUSTOMER}/monitor/job-production-plan-monitoring?planId=${live.id}`, { as: 'customer' });
  await expect(page.getByText(/^\d{6}$/)).toHaveCount(15);

  live.many('material-transactions').forEach((row, at) => row.set({ 'ticket-number': `Corrected ${at}` }));
  await page.clock.fastForward('01:01');
  await expect(page.getByText(/^Corrected \d+$/)).toHaveCount(15);
});
