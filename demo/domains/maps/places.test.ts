/*
 * Checks the demo's places from the client's side, through the `Maps` service and the store, so
 * that requests, the geocoder and the rules on saving are tested together. The first test connects
 * an app to a demo server by hand, and the others get theirs from `startServices`. The expected
 * values depend on the seeded company and the invented street grid, so a change to either can
 * break them.
 */
import { DemoServer } from '@demo/server/demo-server';
import { AccessToken } from '@platform/access-token/access-token';
import type { LatLng } from '@platform/maps/geometry';
import { Maps } from '@platform/maps/maps';
import { platformApp } from '@testing/platform-app';
import { seededCompany } from '@testing/seeded-company';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

it('finds one and the same place by search, by id, by its address and by its position', async () => {
  const server = new DemoServer(seededCompany());
  const { app, internet } = platformApp();
  // The app's requests are answered by the demo server in memory, so no network is needed.
  internet.respond = (address, init) => server.fetch(address, init);
  app.use(AccessToken).value = server.accessTokenFor('planner@example.com');
  const maps = app.use(Maps);

  const description = '8240 W Quarry Road, Chicago, IL 60450, USA';
  const location = { lat: 41.6, lng: -87.8278 };
  const [suggestion] = await maps.searchPlaces('8240 quar');
  expect(suggestion?.description).toBe(description);

  // The same place must come back for each kind of request. The expected array has one element, so
  // a second match would fail as well.
  for (const request of [{ placeId: suggestion?.placeId ?? '' }, { address: description }, { location }]) {
    expect(await maps.geocode(request)).toMatchObject([{ formattedAddress: description, location }]);
  }
  // An unknown id, address or position gives an empty list and not an error.
  for (const request of [{ placeId: 'x' }, { address: 'Atlantis' }, { location: { lat: 0, lng: 0 } }]) {
    expect(await maps.geocode(request)).toEqual([]);
  }
});

it('prefers the places around a position', async () => {
  const { app } = await startServices();
  const search = async (near?: LatLng) => await app.use(Maps).searchPlaces('quarry', near);
  const found = await search();
  // The last result is chosen on purpose: searching near it has to move it to the front. The check
  // for more than one result matters, because a single result would be first anyway.
  const last = found.at(-1);
  const [place] = await app.use(Maps).geocode({ placeId: last?.placeId ?? '' });

  expect(found.length).toBeGreaterThan(1);
  expect((await search(place?.location))[0]).toEqual(last);
});

it('finds the addresses that are saved', async () => {
  const { app, demo } = await startServices();
  const plant = demo.db.get('material-sites', 1);
  const [place] = await app.use(Maps).geocode({ address: plant.text('address') });

  expect(place?.location.lat).toBe(plant.number('address-latitude'));
});

// Both cases save the same text and the same pin, which disagree. Without the flag the text wins
// and moves the latitude to 41.6. With it the pin stays at 41.881, and the address is renamed
// after the street found there.
it.each([
  [false, '41.6', '8240 W Quarry Road, Chicago, IL 60450, USA'],
  [true, '41.881', '8240 W Main Street, Chicago, IL 60520, USA'],
])('geocodes a saved address (keeping its pin: %s)', async (skipAddressGeocoding, latitude, formatted) => {
  const { store } = await startServices();
  const site = await store.find('material-site', '1');

  // The address and the pin are both set before the one save, so the server sees them in the same
  // update.
  Object.assign(site, { address: '8240 Quarry Road', skipAddressGeocoding });
  site.addressCoordinates = { latitude: 41.881, longitude: -87.8278 };
  await site.save();

  expect([site.addressLatitude, site.addressFormatted, site.addressBrief]).toEqual([
    latitude,
    formatted,
    'Chicago, IL',
  ]);
});

it('lets a company that moves to another state live by its clock', async () => {
  const { store } = await startServices();
  const customer = await store.find('customer', '1');

  Object.assign(customer, {
    companyAddress: '1200 Blake Street, Denver, CO',
    skipCompanyAddressGeocoding: false,
  });
  await customer.save();

  // The test does not set the zone itself. It follows from "CO" in the new address and comes back
  // with the save.
  expect(customer.defaultTimeZoneId).toBe('America/Denver');
});
