import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

it.each([
  ['approves a release', 'editing', false, 'approved'],
  ['leaves a refused release as it was', 'editing', true, 'editing'],
  ['does not reopen a redeemed release', 'redeemed', false, 'redeemed'],
])('%s', async (_, status, isRefused, expected) => {
  const { store, demo } = await startServices();
  const [order] = demo.db.where('material-purchase-orders', { status: 'approved' });
  const row = demo.db.add('material-purchase-order-releases', {
    status,
    quantity: 1,
    'purchase-order': order,
  });
  if (isRefused) demo.faults.add({ method: 'PATCH', status: 422, detail: 'Order is not approved' });

  const release = await store.find('material-purchase-order-release', row.id);
  await release.approveReleaseTask.perform();

  expect([release.status, row.text('status')]).toEqual([expected, expected]);
});
