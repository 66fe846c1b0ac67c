import type { Locator, Page } from '@playwright/test';
import { livePlanOf } from '../demo/domains/truck-movements/live-plan';
import { expect, test } from './harness/test';

async function drag(page: Page, handle: Locator, by: { x: number; y: number }) {
  const { x = 0, y = 0, width = 0, height = 0 } = (await handle.boundingBox()) ?? {};

  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + width / 2 + by.x, y + height / 2 + by.y, { steps: 4 });
  await page.mouse.up();
}

test("on a driver's chart a planner drags a card, tickets and a trip, and makes a ticket by a click", async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const plan = livePlanOf(db);
  const shift = plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift')[1];
  const [first, second] = shift?.many('material-transactions') ?? [];
  if (!shift || !first || !second) throw new Error('The live plan has no loads');

  const cardEnd = db.calendar.minutesAfter(180, shift.text('start-at'));
  const card = db.add('time-cards', {
    'tender-job-schedule-shift': shift,
    status: 'editing',
    'start-at': shift.text('start-at'),
    'end-at': cardEnd,
  });
  const empty = shift.many('trips').find((trip) => trip.flag('is-unloaded'));
  const [madeAt, arrival] = [first.text('transaction-at'), empty?.text('origin-at')];
  const handle = (name: string) => page.getByRole('slider', { name, exact: true });

  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}`, { as: 'planner' });
  await page.getByRole('button', { name: 'Driver Movement' }).click();
  await page.getByRole('combobox', { name: 'Driver' }).click();
  await page.getByRole('option', { name: shift.one('seller-operations-contact')?.text('name') }).click();
  await page
    .getByRole('figure', { name: 'Driver movement' })
    .evaluate((chart) => chart.scrollIntoView({ block: 'center' }));

  await drag(page, handle('Time card end'), { x: 60, y: 0 });
  await expect.poll(() => card.text('end-at') > cardEnd).toBe(true);

  await drag(page, handle(`Ticket ${first.text('ticket-number')}`), { x: -15, y: 0 });
  await expect.poll(() => first.text('transaction-at') < madeAt).toBe(true);

  await drag(page, handle(`Ticket ${second.text('ticket-number')}`), { x: 0, y: 215 });
  await expect.poll(() => second.text('status')).toBe('invalidated');

  await page
    .getByRole('button', { name: /Plant to / })
    .first()
    .click();
  await drag(page, handle('Arrived'), { x: 20, y: 0 });
  await expect.poll(() => empty?.text('origin-at')).not.toBe(arrival);
  expect(empty?.text('origin-at')).toBe(first.one('trip')?.text('destination-at'));

  await page.getByRole('button', { name: 'Add Tickets' }).click();
  await page.getByRole('combobox', { name: 'Material' }).click();
  await page.getByRole('option').first().click();
  await handle('Time').click({ position: { x: 300, y: 100 } });
  await expect(handle('Ticket')).toBeVisible();
  const valid = shift.many('material-transactions').filter((each) => each !== second);

  await page.reload();
  await page.getByRole('combobox', { name: 'Driver' }).click();
  await page.getByRole('option', { name: shift.one('seller-operations-contact')?.text('name') }).click();
  await expect(handle('Time card end')).toBeVisible();
  await expect(page.getByRole('slider', { name: /^Ticket/ })).toHaveCount(valid.length);
});
