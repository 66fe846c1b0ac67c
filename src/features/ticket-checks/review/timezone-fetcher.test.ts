import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { TimezoneFetcher } from './timezone-fetcher';

const customerWith = (attributes: object) => ({ data: { type: 'customers', id: '7', attributes } });

test('asks for the zone alone, until it has one', async () => {
  const { app, requests, nextRequest } = scriptedStore();
  const lookUp = (id: string) => app.use(TimezoneFetcher).getTimeZoneForTask.perform('customer', id);

  const withoutZone = lookUp('7');
  const request = await nextRequest();
  expect(request.line).toBe('GET https://server.test/v1/customers/7?fields[customers]=default-time-zone-id');
  await request.respond(customerWith({}));
  expect(await withoutZone).toBeUndefined();

  const withZone = lookUp('7');
  await (await nextRequest()).respond(customerWith({ 'default-time-zone-id': 'America/Denver' }));
  expect(await withZone).toBe('America/Denver');

  expect(await lookUp('7')).toBe('America/Denver');
  expect(await lookUp('')).toBeUndefined();
  expect(requests).toEqual([]);
});
