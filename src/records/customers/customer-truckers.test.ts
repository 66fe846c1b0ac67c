import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { CustomerTruckers } from './customer-truckers';

test('a link made or removed later changes the result', async () => {
  const { app, store, demo } = await startServices({ as: 'planner' });
  const customerId = demo.db.add('customers', { 'company-name': 'Zinnia', broker: 1 }).id;
  const isLinked = (truckerId: string) =>
    app.use(CustomerTruckers).getIsCustomerTruckerTask.perform(customerId, truckerId);
  expect(await isLinked('1')).toBeUndefined();

  const link = store.create('customer-trucker', { customerId, truckerId: '1' });
  expect(await isLinked('1')).toBeUndefined();

  await link.save();
  expect([await isLinked('1'), await isLinked('2')]).toEqual([true, false]);

  await link.destroyRecord();
  expect(await isLinked('1')).toBeUndefined();
});
