import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { expect, test } from './harness/test';

test('a planner drags out a range, widens it and records an incident', async ({ page, visit, demo }) => {
  const plan = livePlanOf(demo.db);
  const monitor = '/browse/branches/1/monitor/job-production-plan-monitoring';
  const recorded = () =>
    plan.many('incidents').find((row) => row.text('description').startsWith('Created via'));

  await visit(`${monitor}?planId=${plan.id}`, { as: 'planner' });
  await expect(page.getByRole('heading', { name: LIVE_PLAN_NAME })).toBeVisible();

  const plot = await page.getByRole('slider', { name: 'Time', exact: true }).boundingBox();
  const { x = 0, y = 0, width = 0 } = plot ?? {};
  async function drag(from: number, to: number) {
    await page.mouse.move(x + width * from, y + 40);
    await page.mouse.down();
    await page.mouse.move(x + width * to, y + 40, { steps: 3 });
    await page.mouse.up();
  }

  const range = page.getByRole('region', { name: 'Marked range' });
  await drag(0.2, 0.1);
  await expect(range).toBeHidden();

  await drag(0.1, 0.2);
  const minutes = Number(/(\d+) min/.exec(await range.innerText())?.[1]);
  await page.getByRole('slider', { name: 'End of the range' }).press('PageUp');
  await range.getByRole('button', { name: 'Record Production Incident' }).click();

  await expect(page.getByRole('list', { name: 'Incidents' })).toContainText(
    'Created via plan monitoring chart.',
  );
  expect(recorded()?.number('net-impact-minutes')).toBe(minutes + 15);

  await page.getByRole('list', { name: 'Trucks' }).getByRole('button').nth(1).click();
  await expect(page.getByText('Travel of Last Load')).toBeVisible();
});
