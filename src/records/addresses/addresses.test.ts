import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

async function newPlace() {
  const { store } = await startServices();
  return store.create('trucker-search-criteria', { address: '1 Main St', addressFormatted: '1 Main St' });
}

test('coordinates are set and cleared as a pair', async () => {
  const place = await newPlace();
  expect(place).toMatchObject({
    isAddressGeocoded: false,
    addressLatLng: undefined,
    skipAddressGeocoding: false,
  });

  place.addressCoordinates = { latitude: 41.9, longitude: -88.3 };
  expect(place).toMatchObject({ addressLatitude: '41.9', addressLatLng: { lat: 41.9, lng: -88.3 } });

  place.addressCoordinates = null;
  expect(place.addressCoordinates).toEqual({ latitude: null, longitude: null });
});

test('an address is brief only with both a city and a state', async () => {
  const place = await newPlace();
  place.addressCity = 'Geneva';
  expect(place.addressBrief).toBe('1 Main St');

  place.addressStateCode = 'IL';
  expect(place.addressBrief).toBe('Geneva, IL');
});

test('an address is locked on request, and always while its text is its own', async () => {
  const place = await newPlace();
  const lock = (isLocked: boolean) => Object.assign(place, { isAddressLocked: isLocked }).isAddressLocked;
  expect([lock(true), lock(false)]).toEqual([true, false]);

  place.address = 'North gate';
  expect([lock(false), lock(true), place.addressLockingPending]).toEqual([true, true, false]);
});

test('only a customer application skips geocoding from the start', async () => {
  const { store } = await startServices();
  expect(store.create('customer-application').skipCompanyAddressGeocoding).toBe(true);
  expect(store.create('trucker-application').skipCompanyAddressGeocoding).toBe(false);
});
