import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('another kind of site at one end clears both', async () => {
  const { store } = await startServices();
  const [origin, destination] = [await store.find('job-site', '1'), await store.find('material-site', '1')];
  const trip = store.create('trip', { origin, destination });

  trip.originType = 'job-site';
  expect([trip.jobSite, trip.materialSite]).toEqual([origin, destination]);

  trip.originType = 'material-site';
  expect(trip.origin).toBeNull();
  expect(trip.destination).toBeNull();
  expect(trip.originType).toBe('material-site');
});
