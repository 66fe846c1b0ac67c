import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a trucker's entry in a customer's books is the server's, else a new one, and is asked for once", async () => {
  const { store, demo } = await startServices({
    prepare: ({ db }) =>
      db.add('customer-vendors', { id: 900, organization: 'Customer|4', partner: 'Trucker|1' }),
  });
  const vendorOf = (truckerId: string) =>
    store.create('customer-trucker', { customerId: '4', truckerId }).customerVendorTask.wait();

  const known = await vendorOf('1');
  expect(known?.id).toBe('900');

  const unknown = await vendorOf('2');
  expect(unknown).toMatchObject({
    isNew: true,
    organizationId: '4',
    partnerId: '2',
    partnerModelName: 'trucker',
  });

  const requestCount = demo.requests.length;
  expect(await vendorOf('1')).toBe(known);
  expect(await vendorOf('2')).toBe(unknown);
  expect(demo.requests).toHaveLength(requestCount);
});
