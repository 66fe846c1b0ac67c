import { MembershipOptions } from '@session/user/membership-options';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { ACTION_ITEM_SHOW_INCLUDES } from './action-item';

test.each([
  ['complete', '2026-06-01', 'complete'],
  [null, '2026-06-09', 'overdue'],
  ['', '2026-06-10', 'open'],
  [null, null, 'open'],
])('late on 10 June, status %s due on %s shows as %s', async (status, dueOn, shown) => {
  const { store, clock } = await startServices({ now: new Date('2026-06-10T23:30-05:00') });
  Object.assign(clock, { timeZoneId: 'America/Chicago' });

  expect(store.create('action-item', { status, dueOn }).computedStatus).toBe(shown);
});

test('a line item toggles and saves, and takes a refused change back', async () => {
  const { store, demo } = await startServices();
  const row = demo.db.add('action-item-line-items', { title: 'Order cones' });
  const line = await store.find('action-item-line-item', row.id);

  await line.toggleStatus.perform();
  expect(row.text('status')).toBe('open');
  await line.toggleStatus.perform();
  expect(row.text('status')).toBe('closed');

  demo.faults.add({ method: 'PATCH', status: 422 });
  await expect(line.toggleStatus.perform()).rejects.toBeDefined();
  expect(line.isCompleted).toBe(true);
});

test.each([
  ['planner', '/browse/branches/1/customers/2/management/action-items/901'],
  // This user may be on the item's team, but may not open the customer's pages.
  ['driver', '/browse/branches/1/management/action-items/901'],
] as const)("for the %s, a customer's item lies at %s", async (as, address) => {
  const { app, store, router } = await startApp({
    as,
    prepare: ({ db }) => db.add('action-items', { id: 901, 'responsible-organization': 'Customer|2' }),
  });
  await app.use(MembershipOptions).wait();
  const item = await store.find('action-item', '901', { include: ACTION_ITEM_SHOW_INCLUDES });

  expect(item.showLink && router.resolve(item.showLink)?.address).toBe(address);
});
