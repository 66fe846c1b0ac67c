import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  [true, ['This vendor id is already assigned to Maldonado Trucking.']],
  [false, []],
] as const)(
  'the vendor id of a trucker who is active (%s) is warned of, but allowed',
  async (isActive, warnings) => {
    const { store, demo, networkIdle } = await startServices({
      prepare: ({ db }) => db.get('truckers', 1).set({ 'is-active': isActive }),
    });
    const vendor = await store.find('broker-vendor', '2');

    vendor.externalAccountingBrokerVendorId = 'V-2211';
    await vendor.validations.validate();
    await expect
      .poll(() => demo.requests.at(-1))
      .toMatchObject({ address: expect.stringContaining('V-2211'), status: 200 });
    await networkIdle();

    expect(vendor.validations.isValid).toBe(true);
    expect(vendor.validations.warningMessages).toEqual(warnings);
  },
);

test('a customer cannot take the accounting id of another', async () => {
  const { store } = await startServices();
  const entry = await store.find('broker-customer', '2');

  entry.externalAccountingBrokerCustomerId = 'C-1041';
  await entry.validations.validate();

  expect(entry.validations.messages).toEqual(['This vendor id is already assigned to Tri-Cities Paving.']);
});

test("a material site's entry travels as a broker vendor, and comes back as what it was", async () => {
  const { store, demo } = await startServices();
  const entry = store.create('broker-vendor-material-site', {
    organization: await store.find('broker', '1'),
    partner: await store.find('material-site', '1'),
    externalAccountingBrokerVendorId: 'V-9',
  });

  await entry.save();

  expect(demo.requests.at(-1)).toMatchObject({
    address: '/v1/broker-vendors',
    body: { data: { type: 'broker-vendors' } },
  });
  expect(store.peek('broker-vendor-material-site', entry.id)).toBe(entry);
  expect(store.peekAll('broker-vendor')).toEqual([]);
});
