import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { LineupTruckers } from './lineup-truckers';

test('two panels share one load, in which an unmanaged trucker is not taken for a managed one', async () => {
  const { app, demo } = await startServices({
    prepare: ({ db }) => db.get('truckers', 1).set({ 'is-managed': false }),
  });
  const { fetchTruckersForBroker } = app.use(LineupTruckers);
  const before = demo.requests.length;

  const [first, second] = await Promise.all([
    fetchTruckersForBroker.perform('1'),
    fetchTruckersForBroker.perform('1'),
  ]);

  expect(second).toEqual(first);
  expect(demo.requests).toHaveLength(before + 2);
  expect(first?.brokerTruckers.find(({ id }) => id === '1')?.isManaged).toBe(false);
});
