import type { Row } from '@demo/database/row';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { sortBy } from '@lib/lists/sort-by';
import { expect, test } from '../harness/test';

const INSPECTIONS = 'material-transaction-inspections';

test('an inspector without a signal judges loads, and the server gets each verdict once', async ({
  page,
  context,
  visit,
  demo,
}) => {
  const plan = livePlanOf(demo.db).set({ developer: 1 });
  demo.db.add('job-production-plan-inspectable-summaries', { id: plan.id });
  const loads = sortBy(
    plan.many('material-transactions').filter((ticket) => ticket.text('status') === 'accepted'),
    (ticket) => ticket.text('transaction-at'),
  );
  const [accepted, rejected, refused] = loads.filter((ticket) => ticket.many(INSPECTIONS).length === 0);
  if (!accepted || !rejected || !refused) throw new Error('The live plan lacks loads');
  const cardOf = (ticket: Row) =>
    page.getByRole('list', { name: 'Loads' }).locator(':scope > li').nth(loads.indexOf(ticket));
  const press = (ticket: Row, name: string) => cardOf(ticket).getByRole('button', { name }).click();
  const save = page.getByRole('dialog').getByRole('button', { name: 'Save' });
  const recordedStarts = () =>
    demo.db.where('site-events', { 'material-transaction': rejected, 'event-type': 'start_work' }).length;
  const earlierStarts = recordedStarts();

  await page.setViewportSize({ width: 390, height: 844 });
  await visit('/browse/branches/1/developers/1/eticketing', { as: 'developer' });
  await page
    .getByRole('link', { name: new RegExp(plan.text('job-name')) })
    .first()
    .click();

  const path = `/v1/${INSPECTIONS}`;
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'The load was recalled', times: 1 });
  await press(refused, 'Accept');
  await expect(cardOf(refused)).toContainText('The load was recalled');

  await context.setOffline(true);
  await press(accepted, 'Accept');
  await press(rejected, 'Reject');
  await page.getByLabel('Tons rejected').fill('3.5');
  await save.click();
  await press(rejected, 'Record Event');
  await save.click();
  await expect(page.getByText('Not yet sent')).toHaveCount(4);
  expect(accepted.many(INSPECTIONS)).toEqual([]);

  await context.setOffline(false);
  await expect(page.getByText('Not yet sent')).toHaveCount(0);
  await expect(cardOf(rejected)).toContainText('3.50 tons rejected');
  expect([accepted, rejected, refused].map((ticket) => ticket.many(INSPECTIONS).length)).toEqual([1, 1, 0]);
  expect(recordedStarts()).toBe(earlierStarts + 1);

  await press(refused, 'Try again');
  await expect(cardOf(refused)).toContainText('All tons accepted');
  expect(refused.many(INSPECTIONS)).toHaveLength(1);
});
