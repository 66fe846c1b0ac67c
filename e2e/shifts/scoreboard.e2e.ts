import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { expect, test } from '../harness/test';

test('a planner sorts and narrows the scoreboard, and requisitions a card that fails and one that succeeds', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.minutesAfter(-300));
  shift.one('job-schedule-shift')?.set({ 'is-managed': true });

  await visit('/browse/branches/1/shift-scoreboard?date=yesterday', { as: 'planner' });
  const rows = page.getByRole('row');
  await expect(rows.filter({ hasText: 'Test Strip' })).toBeVisible();
  const all = await rows.count();

  await page.getByRole('columnheader', { name: 'Plan' }).getByRole('button').click();
  const plans = await rows.locator('td:nth-child(2)').allTextContents();
  expect(plans.filter(Boolean)).toEqual(plans.filter(Boolean).toSorted());

  await page.getByRole('combobox', { name: 'Plan' }).click();
  await page.getByRole('option', { name: 'Test Strip' }).click();
  await expect(rows.filter({ hasText: 'Test Strip' })).toHaveCount(1);
  expect(await rows.count()).toBeLessThan(all);
  await rows.filter({ hasText: 'Test Strip' }).getByRole('link').click();

  const requisition = async () => {
    await page.getByRole('button', { name: 'Requisition Time Card' }).click();
    await expect(page.getByText('Working')).toBeVisible();
    demo.finishWork();
  };
  await requisition();
  await expect(page.getByText('The driver has not checked in')).toBeVisible({ timeout: 20_000 });
  await expect(page.getByRole('status').filter({ hasText: /success|created/i })).toHaveCount(0);

  db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': shift.get('start-at'),
  });
  await requisition();
  await expect(page.getByText('Card not submitted')).toBeVisible({ timeout: 20_000 });
});
