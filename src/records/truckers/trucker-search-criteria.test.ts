import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a proximity is kept in meters, needs an address, and must be above 0', async () => {
  const { store } = await startServices();
  const criteria = store.create('trucker-search-criteria');
  expect(criteria.validations.isValid).toBe(true);

  criteria.addressProximityMiles = '10';
  expect(criteria.addressProximityMeters).toBeCloseTo(16_093, -1);
  expect(criteria.validations.attr('address').isValid).toBe(false);

  Object.assign(criteria, { address: 'Geneva', addressCoordinates: { latitude: 41.9, longitude: -88.3 } });
  expect(criteria.validations.isValid).toBe(true);

  criteria.addressProximityMiles = 45;
  expect(criteria.addressProximityMiles).toBe(45);

  criteria.addressProximityMiles = 0;
  expect(criteria.validations.attr('addressProximityMiles').isValid).toBe(false);

  criteria.addressProximityMiles = '';
  expect(criteria.addressProximityMeters).toBeNull();
});
