import type { WritableValues } from '@core/reactive/assign';
import { saveValues } from '@data/persistence/save-values';
import type { OutgoingResource } from '@data/server/document';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';

test('a name must be free among the sites of the same customer', async () => {
  const { store } = await startServices();
  const existing = await store.find('job-site', '1');
  const namesake = (customerId: string) => store.create('job-site', { name: existing.name, customerId });

  const sites = [existing, namesake('1'), namesake('2')];
  await Promise.all(sites.map((site) => site.validations.validate()));

  expect(sites.map((site) => site.validations.attr('name').messages)).toEqual([
    [],
    ['must be unique per customer'],
    [],
  ]);
});

test('sends its coordinates only with an address that the geocoder must leave alone', async () => {
  const { store, demo } = await startServices();
  const site = await store.find('job-site', '1');
  const { addressLatitude, addressLongitude } = site;
  const sent = async (values: WritableValues<typeof site>) => {
    await saveValues(site, values);
    const body = demo.requests.at(-1)?.body as { data: OutgoingResource };
    return body.data.attributes;
  };

  const locked = await sent({ address: 'Behind the grain elevator' });
  expect(locked).toMatchObject({
    'address-latitude': addressLatitude,
    'address-longitude': addressLongitude,
    'skip-address-geocoding': true,
  });
  expect(await sent({ name: 'Elevator' })).toEqual({ name: 'Elevator' });

  const notYetFound = await sent({ address: '1 Oak Street', addressLatitude: null, addressLongitude: null });
  expect(notYetFound).toMatchObject({ address: '1 Oak Street', 'skip-address-geocoding': false });
  expect(notYetFound).not.toHaveProperty('address-latitude');

  const geocoded = await sent({ address: '1 Elm Street', addressFormatted: '1 Elm Street' });
  expect(geocoded).toMatchObject({ address: '1 Elm Street' });
  expect(geocoded).not.toHaveProperty('address-latitude');
  expect({ ...locked, ...geocoded }).not.toHaveProperty('address-formatted');
});

test('lists the plans of its jobs, each once', async () => {
  const { store, demo } = await startServices();
  const row = demo.db.add('job-sites', { name: 'North Yard', customer: 1 });
  for (const plan of [2, null, 2, 1]) demo.db.add('jobs', { 'job-site': row, 'job-production-plan': plan });

  const site = await store.find('job-site', row.id);
  await site.jobProductionPlansTask.wait();

  expect(site.jobProductionPlans.map(({ id }) => id)).toEqual(['2', '1']);
});

test('somebody from outside may change only their own time on site', async () => {
  const { store } = await startSession({ as: 'driver' });

  expect(['5', '3'].map((userId) => store.create('job-site-time', { userId }).currentUserCanUpdate)).toEqual([
    true,
    false,
  ]);
});
