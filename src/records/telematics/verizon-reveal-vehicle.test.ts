import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('the provider’s equipment id is never saved as the matched equipment', async () => {
  const { store, demo } = await startServices();
  const row = demo.db.add('verizon-reveal-vehicles', {
    broker: 1,
    'equipment-id': '2',
    'is-active': 'false',
  });
  const vehicle = await store.find('verizon-reveal-vehicle', row.id);

  await vehicle.saveTask.perform();
  expect(vehicle.isMatched).toBe(false);
  expect(vehicle.isActive).toBe('false');
  expect(row.one('equipment')).toBeUndefined();

  await vehicle.saveTask.perform({ equipmentId: '1' });
  expect([vehicle.isMatched, vehicle.equipment?.id, row.get('equipment-id')]).toEqual([true, '1', '2']);
});
