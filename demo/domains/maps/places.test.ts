import { seedDemoCompany } from '@demo/demo-company';
import { DemoServer } from '@demo/server/demo-server';
import { AccessToken } from '@platform/access-token/access-token';
import { Maps } from '@platform/maps/maps';
import { platformApp } from '@testing/platform-app';
import { expect, it } from 'vitest';

it('finds one and the same place by search, by id, by its address and by its position', async () => {
  const server = new DemoServer(seedDemoCompany());
  const { app, internet } = platformApp();
  internet.answer = (address, init) => server.fetch(address, init);
  app.use(AccessToken).value = server.accessTokenFor('planner@example.com');
  const maps = app.use(Maps);

  const description = '8240 W Quarry Road, Chicago, IL 60450, USA';
  const location = { lat: 41.6, lng: -87.8278 };
  const [suggestion] = await maps.searchPlaces('8240 quar');
  expect(suggestion?.description).toBe(description);

  for (const request of [{ placeId: suggestion?.placeId ?? '' }, { address: description }, { location }]) {
    expect(await maps.geocode(request)).toMatchObject([{ formattedAddress: description, location }]);
  }
  for (const request of [{ placeId: 'x' }, { address: 'Atlantis' }, { location: { lat: 0, lng: 0 } }]) {
    expect(await maps.geocode(request)).toEqual([]);
  }
});
